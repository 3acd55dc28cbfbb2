#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

#include <string>

class ArenaEncounterGenerationService;
class Button;
class Dropdown;
class LocalProfile;
class ISceneManager;
namespace Data
{
struct QvDataLibrary;
}

// A level's battle in any land: its map, and who waits there with which mind. It opens as it was left.
class UILevelAndAISelector final : public Component
{
public:
    Dropdown* DropdownMap = nullptr; // set by the template, like what follows
    Dropdown* DropdownEnvironment = nullptr;
    Button* ButtonLaunch = nullptr;

    // All are empty while no level is chosen.
    std::string LevelSelection() const; // the id of its map
    std::string AISelection() const;
    std::string AILoadoutSelection() const;
    std::string EnvSelection() const;

    void Inject(Container& services) override;

private:
    Data::Record<Data::LevelSetupData> Selected() const;
    Task<> Launch();

    ArenaEncounterGenerationService* _encounters = nullptr;
    const LocalProfile* _player = nullptr;
    Data::QvDataLibrary* _library = nullptr;
    ISceneManager* _scenes = nullptr;
};

#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class LoadoutManager;
class MPGameSessionManager;
class MPPartyLevelManager;
class UIChooseLoadoutPanel;
class UILoadoutModal;
namespace Data
{
struct QvDataLibrary;
}

// Leads from a stage that was pressed, wherever that was, into its battle; before it comes only what is needed: a team
// that can fight, a slug for a free place, a story.
class WayIntoStage final : public Component
{
public:
    UILoadoutModal* Loadout = nullptr; // set by the template, like the next one
    UIChooseLoadoutPanel* ChooseLoadout = nullptr;

    Task<> Go(std::string levelId); // ends at the battle, or where the player has something to do; one at a time

    void Inject(Container& services) override;

private:
    Task<> Lead(std::string levelId);
    bool CanFight() const;
    Task<> Fight(std::string levelId);
    Task<> Launch(std::string levelId);
    void AskForLoadout(const std::string& levelId);

    Container* _services = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    const LoadoutManager* _loadouts = nullptr;
    const MPGameSessionManager* _parties = nullptr;
    MPPartyLevelManager* _partyLevels = nullptr;
    Task<> _leadingOn;
};

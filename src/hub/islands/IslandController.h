#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "encounters/CampaignProgress.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/Task.h"

class CavernHubFocusable;
class HubLabels;
class LocalProfile;
class Place;
class ProfileInterface;
class UIPostcardModal;
namespace Data
{
struct QvDataLibrary;
}

// An island of the campaign, seen from the hub. It opens by itself once all that it requires is done.
class IslandController final : public Component, public IPressHandler
{
public:
    Data::Record<Data::IslandData> Island; // set by the template, like what follows
    std::vector<SceneObject*> HideWhenLocked;
    HubLabels* Labels = nullptr;

    ProgressionState State() const;
    bool IsUnlocked() const { return State() != ProgressionState::Locked; }
    void DisplayLevels(); // by way of its postcard
    void OnPointerPress(const PointerEvent&) override { DisplayLevels(); }

    void Inject(Container& services) override;

private:
    Task<> OpenIfDue();
    Task<> ShowOnceOpened();
    SceneObject& AddPlate();

    const LocalProfile* _profile = nullptr;
    UIPostcardModal* _postcard = nullptr;
    ProfileInterface* _operations = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    CavernHubFocusable* _focusable = nullptr; // of the same object
};

IslandController& AddIsland(const Place& hub, SceneObject& islet, Data::Record<Data::IslandData> island,
                            HubLabels& labels);

#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "encounters/ArenaEncounterSetup.h"
#include "engine/scene/Component.h"
#include "profile/LocalProfile.h"
#include "reactive/Event.h"

class CavernHubFocusable;
class HubLabels;
class Place;
namespace Data
{
struct QvDataLibrary;
}

// The way into a battle. Only those of the cavern in which the player is can be open. Whoever taps an open one
// chooses a team and fights; a locked one says what is missing.
class CavernHubZone final : public Component
{
public:
    Data::Record<Data::WorldZoneData> Zone; // set by the template, like what follows
    std::vector<SceneObject*> HideWhenLocked, HideWhenUnlocked, HideWhenBeaten;
    SceneObject* OwnFlag = nullptr; // stays over what was beaten, also when it is locked again

    bool IsLocked() const { return _isLocked; }
    bool IsBeaten() const;
    std::string DialogOnEnteringId() const;
    std::string DialogOnCombatStartId() const;
    const ArenaEncounterSetup& EncounterSetup() const { return _encounterSetup; }
    std::string WhatUnlocks() const;
    std::string WhatReopens() const; // in short: a boss who was beaten here; else nothing
    Event<> OnUpdated;

    void Inject(Container& services) override;
    void OnEnable() override { UpdateState(); } // whoever comes from World may have bought it there

private:
    bool IsInItsCavern() const; // the player
    void UpdateState();
    void ShowLoadoutPanel();

    const Data::QvDataLibrary* _dataLib = nullptr;
    ILocalProfile* _profile = nullptr;
    CavernHubFocusable* _focusable = nullptr; // of the same object
    ArenaEncounterSetup _encounterSetup;      // rolled once: its level must not change while somebody looks
    bool _isLocked = false;
};

// Makes an entrance of the hub lead somewhere.
CavernHubZone& AddCavernHubZone(const Place& hub, SceneObject& entrance, Data::Record<Data::WorldZoneData> zone,
                                HubLabels& labels);

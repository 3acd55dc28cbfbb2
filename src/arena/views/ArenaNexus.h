#pragma once
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

class ArenaAssetLibrary;
class ArenaBursts;
class ArenaFeedback;
class ArenaSounds;
class ArenaTeamManager;
class ArenaUnitHealthBar;
class BuildingRig;
class Clock;
class IArenaMenus;
namespace QvSim
{
class Nexus;
}

// A team's nexus.
class ArenaNexus final : public Component, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::Nexus& Nexus() const { return *_nexus; }
    void TakeDamage(const QvSim::Damage& damage);
    void FinishedUpgrade(int newRank);
    void DoDestroy();                               // plays its fall; what is left stays until the scene ends
    static constexpr int MillisecondsToBreak = 600; // from then on

private:
    bool IsHumanPlayerNexus() const;
    int QuartersOfHealth() const; // begun ones
    void ShowWounds(float seconds);
    void ShowFall(float seconds);

    Container* _services = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    ArenaTeamManager* _teams = nullptr;
    Clock* _clock = nullptr;
    IArenaMenus* _menus = nullptr; // these two may be missing
    ArenaSounds* _sounds = nullptr;
    ArenaFeedback* _feedback = nullptr;
    ArenaBursts* _bursts = nullptr;
    BuildingRig* _rig = nullptr; // these are parts of the same template
    ArenaUnitHealthBar* _healthBar = nullptr;
    const QvSim::Nexus* _nexus = nullptr;
    int _quarters = 4;
    float _nextPuff = 0;       // in seconds
    float _secondsOfFall = -1; // since it began; negative: it stands
    int _blasts = 0;
};
Template ArenaNexusTemplate();

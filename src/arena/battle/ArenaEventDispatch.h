#pragma once
#include "engine/scene/Component.h"
#include "reactive/Subject.h"
#include "stage/camera/CameraOrientationLayer.h"

namespace QvSim
{
class EffectDispenser;
class Nexus;
class SimTeam;
class SimWorld;
class UnitGroup;
struct Damage;
struct NexusTookDamageEvent;
struct SimEvent;
struct SlugDespawnedEvent;
struct SlugHealthChangedEvent;
struct SlugSpawnedEvent;
struct SlugUsedAbilityEvent;
struct WorkerDepositedResourcesEvent;
struct WorkerHealthChangedEvent;
} // namespace QvSim
class ArenaBattleSetup;
class ArenaCameraViewController;
class ArenaFeedback;
class ArenaNexus;
class ArenaObjectManager;
class ArenaObservables;
class ArenaPlayerSpawnHandler;
class ArenaTeamManager;
class CameraComposer;
class FrameWaits;
class IArenaHud;
class IArenaSimClient;
class ITextFeedback;
class Nearness;

// Hands what happened in a step of the battle to the views it concerns, and then to everybody who listens.
class ArenaEventDispatch final : public Component
{
public:
    void Inject(Container& services) override;

    void IntroduceNewPlayers(); // before anything of theirs is shown: it wears their colours
    // While a battle is caught up with, what only looks good is left out.
    void HandleCommands(bool ignorePresentationCommands);

private:
    void Dispatch(const QvSim::SimEvent& happened);
    void UpdateLocalEnergy(int playerNumber);
    void HandleSlugSpawned(const QvSim::SlugSpawnedEvent& event);
    void HandleSlugUsedAbility(const QvSim::SlugUsedAbilityEvent& event);
    void HandleSlugTookDamage(const QvSim::SlugHealthChangedEvent& event);
    void HandleAreaSpawned(const QvSim::EffectDispenser& area);
    void HandleSlugLeft(const QvSim::SlugDespawnedEvent& event);
    void HandleGroupSpawned(const QvSim::UnitGroup& group);
    void HandleWorkerTookDamage(const QvSim::WorkerHealthChangedEvent& event);
    void HandleResourcesDeposited(const QvSim::WorkerDepositedResourcesEvent& event);
    void HandleNexusTookDamage(const QvSim::NexusTookDamageEvent& event);
    void HandleNexusDestroyed(const QvSim::Nexus& nexus); // the first to fall ends the battle
    Task<> PlayDelayedNexusDestroyAnim(Handle<ArenaNexus> nexus, const QvSim::SimTeam* team);
    void Celebrate(const Vector3& place, const QvSim::SimTeam* loser);
    void ShowDamage(const Vector3& place, float height, const QvSim::Damage& damage);

    Container* _services = nullptr;
    FrameWaits* _frames = nullptr;
    ArenaPlayerSpawnHandler* _newPlayers = nullptr;
    ArenaBattleSetup* _setup = nullptr;
    ArenaCameraViewController* _cameraView = nullptr;
    CameraComposer* _cameraComposer = nullptr;
    const IArenaSimClient* _simClient = nullptr;
    QvSim::SimWorld* _world = nullptr;
    ArenaObjectManager* _views = nullptr;
    ArenaTeamManager* _teams = nullptr;
    ArenaObservables* _observables = nullptr;
    ArenaFeedback* _feedback = nullptr;
    const Nearness* _nearness = nullptr;
    IArenaHud* _hud = nullptr; // these two may be missing
    ITextFeedback* _textFeedback = nullptr;
    const Subject<const QvSim::SimEvent*>* _simEvents = nullptr;

    CameraOrientationLayer _nexusFallLayer;
};

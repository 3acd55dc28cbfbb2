#include "arena/battle/ArenaEventDispatch.h"

#include "arena/battle/ArenaBattleSetup.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/IArenaHud.h"
#include "arena/battle/ITextFeedback.h"
#include "arena/camera/Nearness.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/OwnerLook.h"
#include "engine/container/Container.h"
#include "look/Look.h"
#include "reactive/FrameWaits.h"
#include "sim/components/SlugAbility.h"
#include "sim/entities/UnitGroup.h"
#include "sim/events/BuildSlotEvents.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/DialogueEvents.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/NexusEvents.h"
#include "sim/events/PlayerEvents.h"
#include "sim/events/ProjectileEvents.h"
#include "sim/events/ResourceEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"
#include "stage/camera/CameraDirectionService.h"

using namespace QvSim;

namespace
{
constexpr float UnitHeight = 2.25f;
constexpr float NexusHeight = 4.5f;
constexpr float RoofHeight = 3.4f;
constexpr Vector3 BesideRoof{2.9f, 0, 0};

// What happens to these is only nice to see: nothing is missing later when they are left out.
bool IsPresentationOnly(SimEventType type)
{
    switch (type) {
    case SimEventType::SlugSpawned:
    case SimEventType::SlugDespawned:
    case SimEventType::SlugDestroyed:
    case SimEventType::SlugUsedAbility:
    case SimEventType::SlugTookDamage:
    case SimEventType::GroupSpawned:
    case SimEventType::ProjectileFired:
    case SimEventType::ProjectileCollided:
    case SimEventType::DialogueTriggered:
        return true;
    default:
        return false;
    }
}

template <class View>
void HandleCaptured(View* view, const SimTeam* newOwner)
{
    if (view)
        view->CapturedBy(newOwner);
}
} // namespace

void ArenaEventDispatch::Inject(Container& services)
{
    _services = &services;
    _frames = &services.Get<FrameWaits>();
    _newPlayers = &services.Get<ArenaPlayerSpawnHandler>();
    _setup = &services.Get<ArenaBattleSetup>();
    _cameraView = &services.Get<ArenaCameraViewController>();
    _cameraComposer = &services.Get<CameraComposer>();
    _world = &services.Get<SimWorld>();
    _views = &services.Get<ArenaObjectManager>();
    _teams = &services.Get<ArenaTeamManager>();
    _observables = &services.Get<ArenaObservables>();
    _feedback = &services.Get<ArenaFeedback>();
    _nearness = &services.Get<Nearness>();
    _hud = services.Find<IArenaHud>();
    _textFeedback = services.Find<ITextFeedback>();
    _simEvents = &services.Get<Subject<const SimEvent*>>();
    _nexusFallLayer.Priority = 1;
    _nexusFallLayer.EaseApply = _nexusFallLayer.EaseRemove =
        EaseAction{EaseInOutSine, FixedTimeEaseDurationModulator(1)};
}

void ArenaEventDispatch::IntroduceNewPlayers()
{
    for (const SimEvent* event : _world->Events.AllEvents())
        if (event->EventType == SimEventType::NetworkPlayerSpawned)
            _newPlayers->IntroduceNetworkPlayer(event->As<NetworkPlayerSpawnedEvent>());
}

// Handlers may add events: the log is read by index up to its present end.
void ArenaEventDispatch::HandleCommands(bool ignorePresentationCommands)
{
    SimEventLog& events = _world->Events;
    for (std::size_t i = 0; i < events.Count(); ++i) {
        const SimEvent& event = events[i];
        if (!ignorePresentationCommands || !IsPresentationOnly(event.EventType))
            Dispatch(event);
        if (!ignorePresentationCommands) // nobody wants to hear now what happened long ago
            _simEvents->Publish(&event);
    }
    events.ClearEvents();
}

// Each event is named, so that a new one doesn't compile until it is said here who shows it.
void ArenaEventDispatch::Dispatch(const SimEvent& event)
{
    using enum SimEventType;
    switch (event.EventType) {
    case SlugSpawned:
    case SlugDestroyed:
    case SlugUsedAbility:
    case SlugTookDamage:
    case SlugAddedStatusEffect:
    case SlugRemovedStatusEffect:
        return HandleSlug(event.As<SlugEvent>());
    case SlugTowerSpawned:
    case SlugTowerFinishedConstruction:
    case SlugTowerDestroyed:
    case SlugTowerTookDamage:
    case SlugTowerUpgradeResearched:
    case SlugTowerSlugsTrained:
    case SlugTowerSlugsQueued:
    case SlugTowerSlugsStartedTraining:
        return HandleSlugTower(event.As<SlugTowerEvent>());
    case DefenseTowerSpawned:
    case DefenseTowerFinishedConstruction:
    case DefenseTowerDestroyed:
    case DefenseTowerUpgradeResearched:
    case DefenseTowerHealthChanged:
    case DefenseTowerMaxHealthChanged:
    case DefenseTowerUsedAbility:
        return HandleDefenseTower(event.As<DefenseTowerEvent>());
    case ResourceExtractorSpawned:
    case ResourceExtractorFinishedConstruction:
    case ResourceExtractorHealthChanged:
    case ResourceExtractorGeneratedResources:
    case ResourceExtractorDestroyed:
        return HandleExtractor(event.As<ResourceExtractorEvent>());
    case GorvaldSpawned:
    case GorvaldDespawned:
    case GorvaldMoved:
    case GorvaldMovedToNexus:
    case GorvaldTookDamage:
    case GorvaldRespawned:
    case GorvaldAbilityUsed:
        return HandleGorvald(event.As<GorvaldEvent>());
    case SlugDespawned: // it may have no view any more
        return HandleSlugLeft(event.As<SlugDespawnedEvent>());

    case EnergyReceived:
        return UpdateLocalEnergy(event.As<EnergyReceivedEvent>().PlayerNumber);
    case EnergySpent:
        return UpdateLocalEnergy(event.As<EnergySpentEvent>().PlayerNumber);

    case GroupSpawned:
        return HandleGroupSpawned(*event.As<GroupSpawnedEvent>().Group);

    case ProjectileFired:
        _views->Projectiles.Spawn(*event.As<ProjectileFiredEvent>().Projectile, false);
        return;
    case ProjectileCollided:
        return _views->Projectiles.Destroy(event.As<ProjectileCollidedEvent>().Projectile->Ref.GlobalId);
    case EffectDispenserSpawned:
        _views->AreaEffects.Spawn(*event.As<EffectDispenserSpawnedEvent>().Dispenser, true);
        return;
    case EffectDispenserExpired:
        return _views->AreaEffects.Destroy(event.As<EffectDispenserExpiredEvent>().Dispenser->Ref.GlobalId);

    case WorkerSpawned:
        _views->Workers.Spawn(*event.As<WorkerSpawnedEvent>().Worker, true);
        return;
    case WorkerDestroyed:
        return _views->Workers.Destroy(event.As<WorkerDestroyedEvent>().Worker->Ref.GlobalId);
    case WorkerTookDamage:
        return HandleWorkerTookDamage(event.As<WorkerHealthChangedEvent>());
    case ResourcesHarvested:
        if (ArenaResourcePatch* patch =
                _views->ResourcePatches.TryGet(*event.As<WorkerHarvestedResourcesEvent>().Patch))
            patch->ResourcesHarvested(event.As<WorkerHarvestedResourcesEvent>().Amount);
        return;
    case ResourcesDesposited:
        return HandleResourcesDeposited(event.As<WorkerDepositedResourcesEvent>());

    case ResourceGeyserCaptured:
        return HandleCaptured(_views->Geysers.TryGet(*event.As<ResourceGeyserEvent>().Geyser),
                              event.As<ResourceGeyserCapturedEvent>().NewOwner);
    case ResourceGeyserReleased:
        return HandleCaptured(_views->Geysers.TryGet(*event.As<ResourceGeyserEvent>().Geyser), nullptr);
    case BuildSlotCaptured:
        return HandleCaptured(_views->TowerSlots.TryGet(*event.As<BuildSlotCapturedEvent>().Slot),
                              event.As<BuildSlotCapturedEvent>().NewOwner);
    case BuildSlotReleased:
        return HandleCaptured(_views->TowerSlots.TryGet(*event.As<BuildSlotReleasedEvent>().Slot), nullptr);

    case NexusDestroyed:
        return HandleNexusDestroyed(*event.As<NexusDestroyedEvent>().Nexus);
    case NexusTookDamage:
        return HandleNexusTookDamage(event.As<NexusTookDamageEvent>());
    case NexusUpgradeResourceResearched:
        if (ArenaNexus* nexus = _views->Nexii.TryGet(*event.As<NexusUpgradeResourceResearchedEvent>().Nexus))
            nexus->FinishedUpgrade(event.As<NexusUpgradeResourceResearchedEvent>().Rank);
        return;

    case DialogueTriggered:
        if (_hud)
            _hud->PlayDialogue(event.As<DialogueEvent>().Text);
        return;

    case NetworkPlayerSpawned:
        return _setup->SpawnSiteViews();

    case None:
    case ProjectileAborted:
    case NexusSpawned:
    case ResourcePatchSpawned:
    case ResourcePatchExhausted:
    case ResourcePatchCaptured:
    case ResourceGeyserSpawned:
        return; // nothing to see
    }
}

void ArenaEventDispatch::UpdateLocalEnergy(int playerNumber)
{
    if (ArenaPlayer* player = _teams->LocalPlayer.Value(); player && player->PlayerNumber().Value == playerNumber)
        player->UpdateEnergy();
}

void ArenaEventDispatch::HandleSlug(const SlugEvent& event)
{
    ArenaSlug* slug = _views->Slugs.TryGet(*event.Unit);
    if (!slug)
        return;
    const Vector3 place = slug->Object().Position();
    switch (event.EventType) {
    case SimEventType::SlugSpawned:
        if (event.As<SlugSpawnedEvent>().Reason == UnitSpawnReason::Teleport)
            _feedback->Teleport(place);
        return slug->PlaySpawnSpecialEffects();
    case SimEventType::SlugDestroyed:
        return slug->PlayDeathSpecialEffects();
    case SimEventType::SlugUsedAbility: {
        const auto& used = event.As<SlugUsedAbilityEvent>();
        slug->UseAbility(*used.Ability, FixUtil::ToVec3(used.TargetPosition));
        const auto& abilities = event.Unit->Data->Abilities;
        if (_textFeedback && _nearness->IsNear() && !abilities.empty() && used.Ability->AbilityDI != &abilities.front())
            _textFeedback->ShowAbility(place, UnitHeight, *used.Ability);
        return;
    }
    case SimEventType::SlugTookDamage:
        return HandleSlugTookDamage(*slug, event.As<SlugHealthChangedEvent>());
    case SimEventType::SlugAddedStatusEffect:
        return slug->AddStatusEffect(*event.As<SlugStatusAddedEvent>().StatusEffect);
    case SimEventType::SlugRemovedStatusEffect:
        return slug->RemoveStatusEffect(*event.As<SlugStatusRemovedEvent>().StatusEffect);
    default:
        return;
    }
}

// Of a Gorvald's power one number tells all; from afar blows show none.
void ArenaEventDispatch::HandleSlugTookDamage(ArenaSlug& slug, const SlugHealthChangedEvent& event)
{
    const ArenaAreaEffect* area = event.Area ? _views->AreaEffects.TryGet(event.Area.GlobalId) : nullptr;
    const bool isPower = area && area->IsPower();
    slug.TakeDamage(event.Damage, isPower ? &area->ColorOfHits() : nullptr);
    if (isPower && _textFeedback)
        _textFeedback->ShowPower(event.Area.GlobalId, area->RightEdge(), event.Damage);
    else if (_nearness->IsNear())
        ShowDamage(slug.Object().Position(), UnitHeight, event.Damage);
}

void ArenaEventDispatch::HandleSlugLeft(const SlugDespawnedEvent& event)
{
    if (event.Reason == UnitDespawnReason::Teleport)
        _feedback->Teleport(FixUtil::ToVec3(event.AtPosition));
}

void ArenaEventDispatch::HandleGroupSpawned(const UnitGroup& group)
{
    if (!_teams->IsLocalPlayer(group.Owner().TryGetPlayerOwner()))
        return;
    if (const Nav::UnitNavigation* way = group.GetNavPathFromUnit())
        _views->SpawnNavLine(way->MainPath(), false);
}

void ArenaEventDispatch::HandleSlugTower(const SlugTowerEvent& event)
{
    if (event.EventType == SimEventType::SlugTowerSpawned)
        _views->SlugTowers.Spawn(*event.Tower, true);
    ArenaUnitTower* tower = _views->SlugTowers.TryGet(*event.Tower);
    if (!tower)
        return;
    switch (event.EventType) {
    case SimEventType::SlugTowerFinishedConstruction:
        return tower->FinishConstruction();
    case SimEventType::SlugTowerDestroyed:
        return _views->SlugTowers.Destroy(event.Tower->Ref.GlobalId);
    case SimEventType::SlugTowerTookDamage:
        return tower->OnHealthChanged(event.As<SlugTowerHealthChangedEvent>().Damage);
    case SimEventType::SlugTowerUpgradeResearched:
        return tower->FinishedUpgrade(event.As<TowerUpgradeResearchedEvent>().NewRank);
    case SimEventType::SlugTowerSlugsTrained:
        return tower->FinishTrainingSlugs();
    case SimEventType::SlugTowerSlugsStartedTraining:
        return tower->StartTrainingSlugs();
    default:
        return;
    }
}

void ArenaEventDispatch::HandleDefenseTower(const DefenseTowerEvent& event)
{
    if (event.EventType == SimEventType::DefenseTowerSpawned)
        _views->DefenseTowers.Spawn(*event.Tower, true);
    ArenaDefenseTower* tower = _views->DefenseTowers.TryGet(*event.Tower);
    if (!tower)
        return;
    switch (event.EventType) {
    case SimEventType::DefenseTowerFinishedConstruction:
        return tower->FinishConstruction();
    case SimEventType::DefenseTowerDestroyed:
        return _views->DefenseTowers.Destroy(event.Tower->Ref.GlobalId);
    case SimEventType::DefenseTowerUpgradeResearched:
        return tower->FinishedUpgrade(event.As<DefenseTowerUpgradeResearchedEvent>().NewRank);
    case SimEventType::DefenseTowerHealthChanged:
        return tower->OnHealthChanged(event.As<DefenseTowerHealthChangedEvent>().Amount);
    case SimEventType::DefenseTowerMaxHealthChanged:
        return tower->OnMaxHealthChanged(event.As<DefenseTowerMaxHealthChangedEvent>().NewMaxHealth);
    default:
        return;
    }
}

void ArenaEventDispatch::HandleExtractor(const ResourceExtractorEvent& event)
{
    if (event.EventType == SimEventType::ResourceExtractorSpawned)
        _views->Extractors.Spawn(*event.Extractor, true);
    ArenaResourceExtractor* extractor = _views->Extractors.TryGet(*event.Extractor);
    if (!extractor)
        return;
    switch (event.EventType) {
    case SimEventType::ResourceExtractorFinishedConstruction:
        return extractor->FinishConstruction();
    case SimEventType::ResourceExtractorHealthChanged:
        return extractor->OnHealthChanged(event.As<ResourceExtractorHealthChangedEvent>().Amount);
    case SimEventType::ResourceExtractorGeneratedResources:
        return extractor->GenerateResources(event.As<ResourceExtractorGeneratedResourcesEvent>().Amount);
    case SimEventType::ResourceExtractorDestroyed:
        return _views->Extractors.Destroy(event.Extractor->Ref.GlobalId);
    default:
        return;
    }
}

void ArenaEventDispatch::HandleWorkerTookDamage(const WorkerHealthChangedEvent& event)
{
    ArenaWorker* worker = _views->Workers.TryGet(*event.Worker);
    if (!worker)
        return;
    worker->RefreshHealthBar();
    ShowDamage(worker->Object().Position(), UnitHeight, event.Damage);
}

void ArenaEventDispatch::HandleResourcesDeposited(const WorkerDepositedResourcesEvent& event)
{
    ArenaNexus* nexus = _views->Nexii.TryGet(*event.Nexus);
    if (nexus && _textFeedback)
        _textFeedback->ShowResource(nexus->Object().Position(), NexusHeight, event.Amount);
}

void ArenaEventDispatch::HandleGorvald(const GorvaldEvent& event)
{
    ArenaGorvald* gorvald = _views->Gorvalds.TryGet(*event.Gorvald);
    if (!gorvald)
        return;
    switch (event.EventType) {
    case SimEventType::GorvaldDespawned:
        return gorvald->StartDespawn(event.As<GorvaldDespawnedEvent>().DespawnConfig.DisappearStyle);
    case SimEventType::GorvaldMoved:
    case SimEventType::GorvaldMovedToNexus:
        return gorvald->MoveToPosition(event.Gorvald->CurrentGorvaldAreaPosition);
    case SimEventType::GorvaldTookDamage:
        return gorvald->OnHealthChanged(event.As<GorvaldHealthChangedEvent>().Amount);
    case SimEventType::GorvaldAbilityUsed:
        return gorvald->OnUsedAbility();
    default:
        return;
    }
}

void ArenaEventDispatch::HandleNexusTookDamage(const NexusTookDamageEvent& event)
{
    ArenaNexus* nexus = _views->Nexii.TryGet(*event.Nexus);
    if (!nexus)
        return;
    nexus->TakeDamage(event.Amount);
    ShowDamage(nexus->Object().Position() + CameraDirectionService::TransformOffsetToCameraDirectionxZ(BesideRoof),
               RoofHeight, event.Amount);
}

void ArenaEventDispatch::HandleNexusDestroyed(const Nexus& nexus)
{
    ArenaNexus* view = _views->Nexii.TryGet(nexus);
    if (!view)
        return;
    _views->Nexii.Destroy(nexus.Ref.GlobalId);
    if (_observables->IsGameOver().Value())
        return;
    const bool isLost = nexus.Owner().TryGetTeamOwner() == _teams->LocalPlayerTeam();
    _observables->SetPerformingMatchEndSequence(true);
    _observables->TryEndGame({isLost ? LocalGameOverReasonType::Loss : LocalGameOverReasonType::Victory});
    PlayDelayedNexusDestroyAnim(*view, nexus.Owner().TryGetTeamOwner()).Forget();
}

// The camera goes there first, so that nobody misses it.
Task<> ArenaEventDispatch::PlayDelayedNexusDestroyAnim(Handle<ArenaNexus> nexus, const SimTeam* team)
{
    const Vector3 place = nexus->Object().Position();
    const Vector3 back = _cameraView->ViewDirection() * -50;
    _nexusFallLayer.CurrentOrientation.Set(CameraOrientation::LookAt(place + back, place));
    _cameraComposer->AddOverride(_nexusFallLayer);
    co_await _frames->Delay(1300, DelayClock::Game, Token());
    if (nexus)
        nexus->DoDestroy();
    for (ArenaGorvald* gorvald : _views->Gorvalds.All())
        if (gorvald->CurrentGorvald() && gorvald->CurrentGorvald()->Owner().TryGetTeamOwner() == team)
            gorvald->StartDespawn(GorvaldDespawnConfig::Style::DestroyedInBattle);
    co_await _frames->Delay(ArenaNexus::MillisecondsToBreak, DelayClock::Game, Token());
    Celebrate(place, team);
    co_await _frames->Delay(1500 - ArenaNexus::MillisecondsToBreak, DelayClock::Game, Token());
    _observables->SetPerformingMatchEndSequence(false);
}

void ArenaEventDispatch::Celebrate(const Vector3& place, const SimTeam* loser)
{
    for (ArenaSlug* slug : _views->Slugs.All())
        if (slug->CurrentUnit() && slug->CurrentUnit()->Owner().TryGetTeamOwner() != loser)
            slug->Cheer();
    const SimTeam* winner = loser ? _teams->GetFirstEnemySimTeam(loser->TeamNumber) : nullptr;
    const Color& color = OwnerLook::Of(winner, *_services).Colors->ColorChromeStrong;
    _feedback->Play(Burst::Confetti, place + Vector3{-1.5f, 2, 1.5f}, color, 1.7f);
    _feedback->Play(Burst::Confetti, place + Vector3{0, 3, 0}, Look::Gold, 1.7f);
    _feedback->Play(Burst::Confetti, place + Vector3{1.5f, 2, -1.5f}, color, 1.7f);
}

void ArenaEventDispatch::ShowDamage(const Vector3& place, float height, const Damage& damage)
{
    if (_textFeedback)
        _textFeedback->ShowDamage(place, height, damage);
}

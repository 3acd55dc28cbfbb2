#include "arena/battle/ArenaEventDispatch.h"

#include "arena/battle/ArenaBattleSetup.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/IArenaHud.h"
#include "arena/battle/ITextFeedback.h"
#include "arena/camera/Nearness.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/OwnerLook.h"
#include "engine/container/Container.h"
#include "look/Look.h"
#include "look/parts/KindName.h"
#include "reactive/FrameWaits.h"
#include "sim/components/SlugAbility.h"
#include "sim/entities/UnitGroup.h"
#include "sim/events/VisitEvent.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"
#include "stage/camera/CameraDirectionService.h"

#include <algorithm>
#include <array>

using namespace QvSim;

namespace
{
constexpr float UnitHeight = 2.25f;
constexpr float NexusHeight = 4.5f;
constexpr float RoofHeight = 3.4f;
constexpr Vector3 BesideRoof{2.9f, 0, 0};
constexpr Fixed RoadWidth = 6;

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

// Wherever the one begins.
bool TakesTheRoadOf(const Nav::NavPath& path, const Nav::NavPath& other)
{
    return std::ranges::all_of(std::array{2, 3, 4}, [&](int quarter) {
        return path.NumPoints() == 0 ||
               other.ContainsPosition(path.Point((path.NumPoints() - 1) * quarter / 4).Position, RoadWidth);
    });
}

// Calls the view's function, if there still is a view.
template <class View, class... Values>
void Tell(View* view, auto what, const Values&... values)
{
    if (view)
        std::invoke(what, *view, values...);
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
    _simClient = &services.Get<IArenaSimClient>();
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
        if (const auto* arrival = event->As<NetworkPlayerSpawnedEvent>())
            _newPlayers->IntroduceNetworkPlayer(*arrival);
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

// What is seen of each kind of event. A new one doesn't compile until it stands here.
void ArenaEventDispatch::Dispatch(const SimEvent& happened)
{
    const auto slug = [this](const SlugEvent& event) { return _views->Slugs.TryGet(*event.Unit); };
    const auto slugTower = [this](const SlugTowerEvent& event) { return _views->SlugTowers.TryGet(*event.Tower); };
    const auto tower = [this](const DefenseTowerEvent& event) { return _views->DefenseTowers.TryGet(*event.Tower); };
    const auto extractor = [this](const ResourceExtractorEvent& event) {
        return _views->Extractors.TryGet(*event.Extractor);
    };
    const auto geyser = [this](const ResourceGeyserEvent& event) { return _views->Geysers.TryGet(*event.Geyser); };
    const auto slot = [this](const BuildSlotEvent& event) { return _views->TowerSlots.TryGet(*event.Slot); };
    const auto gorvald = [this](const GorvaldEvent& event) { return _views->Gorvalds.TryGet(*event.Gorvald); };

    VisitEvent(
        happened, [&](const EnergyReceivedEvent& event) { UpdateLocalEnergy(event.PlayerNumber); },
        [&](const EnergySpentEvent& event) { UpdateLocalEnergy(event.PlayerNumber); },

        [&](const SlugSpawnedEvent& event) { HandleSlugSpawned(event); },
        [&](const SlugDespawnedEvent& event) { HandleSlugLeft(event); },
        [&](const SlugDestroyedEvent& event) { Tell(slug(event), &ArenaSlug::PlayDeathSpecialEffects); },
        [&](const SlugUsedAbilityEvent& event) { HandleSlugUsedAbility(event); },
        [&](const SlugHealthChangedEvent& event) { HandleSlugTookDamage(event); },
        [&](const SlugStatusAddedEvent& event) { Tell(slug(event), &ArenaSlug::AddStatusEffect, *event.StatusEffect); },
        [&](const SlugStatusRemovedEvent& event) {
            Tell(slug(event), &ArenaSlug::RemoveStatusEffect, *event.StatusEffect);
        },
        [&](const GroupSpawnedEvent& event) { HandleGroupSpawned(*event.Group); },

        [&](const ProjectileFiredEvent& event) { _views->Projectiles.Spawn(*event.Projectile, false); },
        [&](const ProjectileCollidedEvent& event) { _views->Projectiles.Destroy(event.Projectile->Ref.GlobalId); },
        [&](const EffectDispenserSpawnedEvent& event) { HandleAreaSpawned(*event.Dispenser); },
        [&](const EffectDispenserExpiredEvent& event) { _views->AreaEffects.Destroy(event.Dispenser->Ref.GlobalId); },

        [&](const SlugTowerSpawnedEvent& event) { _views->SlugTowers.Spawn(*event.Tower, true); },
        [&](const SlugTowerFinishedConstructionEvent& event) {
            Tell(slugTower(event), &ArenaUnitTower::FinishConstruction);
        },
        [&](const SlugTowerDestroyedEvent& event) { _views->SlugTowers.Destroy(event.Tower->Ref.GlobalId); },
        [&](const SlugTowerHealthChangedEvent& event) {
            Tell(slugTower(event), &ArenaUnitTower::OnHealthChanged, event.Damage);
        },
        [&](const TowerUpgradeResearchedEvent& event) {
            Tell(slugTower(event), &ArenaUnitTower::FinishedUpgrade, event.NewRank);
        },
        [&](const SlugTowerSlugsTrainedEvent& event) { Tell(slugTower(event), &ArenaUnitTower::FinishTrainingSlugs); },
        [&](const SlugTowerSlugsStartedTrainingEvent& event) {
            Tell(slugTower(event), &ArenaUnitTower::StartTrainingSlugs);
        },

        [&](const DefenseTowerSpawnedEvent& event) { _views->DefenseTowers.Spawn(*event.Tower, true); },
        [&](const DefenseTowerFinishedConstructionEvent& event) {
            Tell(tower(event), &ArenaDefenseTower::FinishConstruction);
        },
        [&](const DefenseTowerDestroyedEvent& event) { _views->DefenseTowers.Destroy(event.Tower->Ref.GlobalId); },
        [&](const DefenseTowerUpgradeResearchedEvent& event) {
            Tell(tower(event), &ArenaDefenseTower::FinishedUpgrade, event.NewRank);
        },
        [&](const DefenseTowerHealthChangedEvent& event) {
            Tell(tower(event), &ArenaDefenseTower::OnHealthChanged, event.Amount);
        },
        [&](const DefenseTowerMaxHealthChangedEvent& event) {
            Tell(tower(event), &ArenaDefenseTower::OnMaxHealthChanged, event.NewMaxHealth);
        },

        [&](const ResourceExtractorSpawnedEvent& event) { _views->Extractors.Spawn(*event.Extractor, true); },
        [&](const ResourceExtractorFinishedConstructionEvent& event) {
            Tell(extractor(event), &ArenaResourceExtractor::FinishConstruction);
        },
        [&](const ResourceExtractorHealthChangedEvent& event) {
            Tell(extractor(event), &ArenaResourceExtractor::OnHealthChanged, event.Amount);
        },
        [&](const ResourceExtractorGeneratedResourcesEvent& event) {
            Tell(extractor(event), &ArenaResourceExtractor::GenerateResources, event.Amount);
        },
        [&](const ResourceExtractorDestroyedEvent& event) {
            _views->Extractors.Destroy(event.Extractor->Ref.GlobalId);
        },

        [&](const NexusDestroyedEvent& event) { HandleNexusDestroyed(*event.Nexus); },
        [&](const NexusTookDamageEvent& event) { HandleNexusTookDamage(event); },
        [&](const NexusUpgradeResourceResearchedEvent& event) {
            Tell(_views->Nexii.TryGet(*event.Nexus), &ArenaNexus::FinishedUpgrade, event.Rank);
        },

        [&](const ResourceGeyserCapturedEvent& event) {
            Tell(geyser(event), &ArenaResourceGeyser::CapturedBy, event.NewOwner);
        },
        [&](const ResourceGeyserReleasedEvent& event) {
            Tell(geyser(event), &ArenaResourceGeyser::CapturedBy, nullptr);
        },
        [&](const BuildSlotCapturedEvent& event) { Tell(slot(event), &ArenaTowerSlot::CapturedBy, event.NewOwner); },
        [&](const BuildSlotReleasedEvent& event) { Tell(slot(event), &ArenaTowerSlot::CapturedBy, nullptr); },

        [&](const WorkerSpawnedEvent& event) { _views->Workers.Spawn(*event.Worker, true); },
        [&](const WorkerDestroyedEvent& event) { _views->Workers.Destroy(event.Worker->Ref.GlobalId); },
        [&](const WorkerHealthChangedEvent& event) { HandleWorkerTookDamage(event); },
        [&](const WorkerHarvestedResourcesEvent& event) {
            Tell(_views->ResourcePatches.TryGet(*event.Patch), &ArenaResourcePatch::ResourcesHarvested, event.Amount);
        },
        [&](const WorkerDepositedResourcesEvent& event) { HandleResourcesDeposited(event); },

        [&](const GorvaldDespawnedEvent& event) {
            Tell(gorvald(event), &ArenaGorvald::StartDespawn, event.DespawnConfig.DisappearStyle);
        },
        [&](const GorvaldMovedEvent& event) {
            Tell(gorvald(event), &ArenaGorvald::MoveToPosition, event.Gorvald->CurrentGorvaldAreaPosition);
        },
        [&](const GorvaldMovedToNexusEvent& event) {
            Tell(gorvald(event), &ArenaGorvald::MoveToPosition, event.Gorvald->CurrentGorvaldAreaPosition);
        },
        [&](const GorvaldHealthChangedEvent& event) {
            Tell(gorvald(event), &ArenaGorvald::OnHealthChanged, event.Amount);
        },
        [&](const GorvaldAbilityUsedEvent& event) { Tell(gorvald(event), &ArenaGorvald::OnUsedAbility); },

        [&](const DialogueEvent& event) { Tell(_hud, &IArenaHud::PlayDialogue, event.Text); },
        [&](const NetworkPlayerSpawnedEvent&) { _setup->SpawnSiteViews(); },

        // Nothing is to be seen, or PresentationManager and ArenaBattleSetup have made the view.
        [](const SlugTowerSlugsQueuedEvent&) {}, [](const DefenseTowerUsedAbilityEvent&) {},
        [](const GorvaldSpawnedEvent&) {}, [](const GorvaldRespawnedEvent&) {}, [](const NexusSpawnedEvent&) {},
        [](const ResourceGeyserSpawnedEvent&) {}, [](const ResourcePatchSpawnedEvent&) {},
        [](const ResourcePatchExhaustedEvent&) {}, [](const ResourcePatchCapturedEvent&) {});
}

void ArenaEventDispatch::UpdateLocalEnergy(int playerNumber)
{
    if (ArenaPlayer* player = _teams->LocalPlayer.Value(); player && player->PlayerNumber().Value == playerNumber)
        player->UpdateEnergy();
}

void ArenaEventDispatch::HandleSlugSpawned(const SlugSpawnedEvent& event)
{
    ArenaSlug* slug = _views->Slugs.TryGet(*event.Unit);
    if (!slug)
        return;
    if (event.Reason == UnitSpawnReason::Teleport)
        _feedback->PlaySlugEffect("slugfx_slugdrop", slug->Object().Position());
    slug->PlaySpawnSpecialEffects();
}

void ArenaEventDispatch::HandleSlugUsedAbility(const SlugUsedAbilityEvent& event)
{
    ArenaSlug* slug = _views->Slugs.TryGet(*event.Unit);
    if (!slug)
        return;
    slug->UseAbility(*event.Ability, FixUtil::ToVec3(event.TargetPosition));
    const auto& abilities = event.Unit->Data->Abilities;
    if (_textFeedback && _nearness->IsNear() && !abilities.empty() && event.Ability->AbilityDI != &abilities.front())
        _textFeedback->ShowAbility(slug->Object().Position(), UnitHeight, *event.Ability);
}

// Of a Gorvald's power one number tells all; from afar blows show none.
void ArenaEventDispatch::HandleSlugTookDamage(const SlugHealthChangedEvent& event)
{
    ArenaSlug* slug = _views->Slugs.TryGet(*event.Unit);
    if (!slug)
        return;
    const ArenaAreaEffect* area = event.Area ? _views->AreaEffects.TryGet(event.Area.GlobalId) : nullptr;
    const bool isPower = area && area->Power();
    slug->TakeDamage(event.Damage, isPower ? &area->ColorOfHits() : nullptr);
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    const bool hitsUs = player && event.Unit->Owner().TryGetTeamOwner() == player->Player.CurrentTeam;
    if (isPower && _textFeedback)
        _textFeedback->ShowPower(event.Area.GlobalId, area->RightEdge(), event.Damage, hitsUs);
    else if (_nearness->IsNear())
        ShowDamage(slug->Object().Position(), UnitHeight, event.Damage);
}

// Whoever is struck by an enemy's power learns its name; one's own was just chosen by it.
void ArenaEventDispatch::HandleAreaSpawned(const EffectDispenser& area)
{
    const ArenaAreaEffect* view = _views->AreaEffects.Spawn(area, true);
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (_textFeedback && view && view->Power() && player && player->Player.CurrentTeam->TeamNumber != area.TeamNumber)
        _textFeedback->ShowEnemysPowerName(view->FarEdge(), NameOf(*view->Power()));
}

void ArenaEventDispatch::HandleSlugLeft(const SlugDespawnedEvent& event)
{
    if (event.Reason == UnitDespawnReason::Teleport)
        _feedback->PlaySlugEffect("slugfx_recall", FixUtil::ToVec3(event.AtPosition));
}

void ArenaEventDispatch::HandleGroupSpawned(const UnitGroup& group)
{
    if (!_teams->IsLocalPlayer(group.Owner().TryGetPlayerOwner()))
        return;
    std::vector<const Nav::NavPath*> roads; // its slugs may part
    for (const UnitAgent* slug : group.Members()) {
        const Nav::NavPath& path = slug->Navigation.MainPath();
        if (std::ranges::any_of(roads, [&](const Nav::NavPath* road) { return TakesTheRoadOf(path, *road); }))
            continue;
        roads.push_back(&path);
        _views->SpawnNavLine(path, false);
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
    Log::Detail("Finished match in {0}", _simClient->CurrentFrame().Value());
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

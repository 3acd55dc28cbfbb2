#include "arena/sound/ArenaSounds.h"

#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/sound/SoundEffectsManager.h"
#include "sim/commands/IsOneOf.h"
#include "sim/entities/UnitGroup.h"
#include "sim/events/BuildSlotEvents.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/NexusEvents.h"
#include "sim/events/ProjectileEvents.h"
#include "sim/events/ResourceEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"

using namespace QvSim;

namespace
{
using Kind = ArenaSounds::Kind;

// How loud each is stands in the recording. Here stands how often it may come, and by how much its pitch varies.
constexpr Kind Hit{"Sounds/hit", 0.07f, 0.15f};
constexpr Kind FireHit{"Sounds/hit_fire", 0.15f, 0.1f};
constexpr Kind ColdHit{"Sounds/hit_cold", 0.15f, 0.1f};
constexpr Kind SparkHit{"Sounds/hit_spark", 0.15f, 0.1f};
constexpr Kind NexusHit{"Sounds/nexus_struck", 0.25f, 0.1f};
constexpr Kind OurNexusHit{"Sounds/nexus_hit", 3}; // a warning besides
constexpr Kind Shoot{"Sounds/shoot", 0.1f, 0.12f};
constexpr Kind TowerShoots{"Sounds/shoot_heavy", 0.12f, 0.1f};
constexpr Kind SlugDies{"Sounds/slug_dies", 0.12f, 0.2f};
constexpr Kind SlugsSetOut{"Sounds/spawn", 0.2f};
constexpr Kind SlugsTrained{"Sounds/trained", 1, 0};

constexpr Kind BuildStart{"Sounds/build_start", 0.1f};
constexpr Kind BuildDone{"Sounds/build_done", 0.1f};
constexpr Kind Upgraded{"Sounds/upgrade", 0.1f, 0};
constexpr Kind Destroyed{"Sounds/destroyed", 0.4f};
constexpr Kind NexusBursts{"Sounds/nexus_bursts", 0.4f, 0};
constexpr Kind Sold{"Sounds/sell", 0.1f, 0};
constexpr Kind Captured{"Sounds/capture", 0.2f, 0};
constexpr Kind Lost{"Sounds/lost", 0.2f, 0};

constexpr Kind GorvaldMoves{"Sounds/gorvald_moves", 0.1f};
constexpr Kind GorvaldFalls{"Sounds/gorvald_falls", 0.1f, 0};
constexpr Kind Offense{"Sounds/ability_offense", 0.1f};
constexpr Kind Support{"Sounds/ability_support", 0.1f};
constexpr Kind Recovery{"Sounds/ability_recovery", 0.1f};
constexpr Kind Utility{"Sounds/ability_utility", 0.1f};

constexpr Kind Victory{"Sounds/victory", 1, 0, 0};
constexpr Kind Defeat{"Sounds/defeat", 1, 0, 0};

// Fights beyond the edge of the picture are faint, those across the map are silent.
constexpr float HearingDistance = 26;

Vector3 PlaceOf(const BaseEntity& entity)
{
    return FixUtil::ToVec3(entity.Position);
}

const Kind& SoundOf(GorvaldAbilitySlotFlags slot)
{
    switch (slot) {
    case GorvaldAbilitySlotFlags::Offensive:
        return Offense;
    case GorvaldAbilitySlotFlags::Support:
        return Support;
    case GorvaldAbilitySlotFlags::Recovery:
        return Recovery;
    default:
        return Utility;
    }
}
} // namespace

void ArenaSounds::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _teams = &services.Get<ArenaTeamManager>();
    _assets = &services.Get<Assets>();
    _player = &services.Get<SoundEffectsManager>();
    services.Get<Observable<const SimEvent*>>()
        .Subscribe([this](const SimEvent* event) { OnEvent(*event); })
        .AddTo(*this);
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { OnOrder(order); })
        .AddTo(*this);
    services.Get<IReadOnlyArenaObservables>()
        .GameOverAndEndSequenceFinished()
        .Subscribe([this](const GameSummary& summary) {
            Play(summary.Outcome.LocalPlayerVictorious() ? Victory : Defeat, {});
        })
        .AddTo(*this);
}

void ArenaSounds::Play(const Kind& kind, const Vector3& place)
{
    const auto last = _lastPlayed.find(kind.Address);
    if (last != _lastPlayed.end() && _clock->Time() - last->second < kind.SecondsBetween)
        return;
    const bool isHeard = _player->PlayOneShot({.AudioClip = _assets->Get<AudioClip>(kind.Address),
                                               .MinPitch = 1 - kind.PitchRange,
                                               .MaxPitch = 1 + kind.PitchRange,
                                               .MaxDistance = HearingDistance,
                                               .SpatialBlend = kind.SpatialBlend,
                                               .RollOffMode = AudioRolloff::Linear},
                                              place);
    if (isHeard) // what is far away must not silence what is near
        _lastPlayed.insert_or_assign(std::string(kind.Address), _clock->Time());
}

bool ArenaSounds::IsOurs(const BaseEntity& entity) const
{
    return entity.Owner().TryGetTeamOwner() == _teams->LocalPlayerTeam();
}

void ArenaSounds::NexusFalls(const Vector3& place)
{
    Play(NexusBursts, place);
}

void ArenaSounds::OnEvent(const SimEvent& event)
{
    switch (event.EventType) {
    case SimEventType::SlugTookDamage: {
        const auto& hit = event.As<SlugHealthChangedEvent>();
        return PlayHit(hit.Damage, PlaceOf(*hit.Unit));
    }
    case SimEventType::SlugDestroyed:
        return Play(SlugDies, PlaceOf(*event.As<SlugEvent>().Unit));
    case SimEventType::GroupSpawned: {
        const UnitGroup& group = *event.As<GroupSpawnedEvent>().Group;
        return IsOurs(group) ? Play(SlugsSetOut, PlaceOf(group)) : void();
    }
    case SimEventType::ProjectileFired:
        return Play(Shoot, FixUtil::ToVec3(event.As<ProjectileFiredEvent>().StartPosition));

    case SimEventType::BuildSlotCaptured: {
        const auto& captured = event.As<BuildSlotCapturedEvent>();
        return PlayCapture(captured.NewOwner, PlaceOf(*captured.Slot));
    }
    case SimEventType::ResourceGeyserCaptured: {
        const auto& captured = event.As<ResourceGeyserCapturedEvent>();
        return PlayCapture(captured.NewOwner, PlaceOf(*captured.Geyser));
    }

    case SimEventType::GorvaldTookDamage: {
        const auto& hit = event.As<GorvaldHealthChangedEvent>();
        return PlayHit(hit.Amount, PlaceOf(*hit.Gorvald));
    }
    case SimEventType::GorvaldMoved:
    case SimEventType::GorvaldMovedToNexus:
    case SimEventType::GorvaldRespawned:
        return Play(GorvaldMoves, PlaceOf(*event.As<GorvaldEvent>().Gorvald));
    case SimEventType::GorvaldDespawned: {
        const auto& gone = event.As<GorvaldDespawnedEvent>();
        if (gone.DespawnConfig.DisappearStyle == GorvaldDespawnConfig::Style::DestroyedInBattle)
            Play(GorvaldFalls, PlaceOf(*gone.Gorvald));
        return;
    }
    case SimEventType::GorvaldAbilityUsed:
        return PlayAbility(event.As<GorvaldEvent>());
    default:
        return OnBuildingEvent(event);
    }
}

void ArenaSounds::OnBuildingEvent(const SimEvent& event)
{
    switch (event.EventType) {
    case SimEventType::SlugTowerSpawned:
        return PlayWork(BuildStart, *event.As<SlugTowerEvent>().Tower);
    case SimEventType::DefenseTowerSpawned:
        return PlayWork(BuildStart, *event.As<DefenseTowerEvent>().Tower);
    case SimEventType::ResourceExtractorSpawned:
        return PlayWork(BuildStart, *event.As<ResourceExtractorEvent>().Extractor);

    case SimEventType::SlugTowerFinishedConstruction:
        return PlayWork(BuildDone, *event.As<SlugTowerEvent>().Tower);
    case SimEventType::DefenseTowerFinishedConstruction:
        return PlayWork(BuildDone, *event.As<DefenseTowerEvent>().Tower);
    case SimEventType::ResourceExtractorFinishedConstruction:
        return PlayWork(BuildDone, *event.As<ResourceExtractorEvent>().Extractor);

    case SimEventType::SlugTowerUpgradeResearched:
        return PlayWork(Upgraded, *event.As<SlugTowerEvent>().Tower);
    case SimEventType::DefenseTowerUpgradeResearched:
        return PlayWork(Upgraded, *event.As<DefenseTowerEvent>().Tower);
    case SimEventType::NexusUpgradeResourceResearched:
        return PlayWork(Upgraded, *event.As<NexusUpgradeResourceResearchedEvent>().Nexus);

    case SimEventType::SlugTowerDestroyed: {
        const UnitTower& tower = *event.As<SlugTowerEvent>().Tower;
        return Play(tower.Body.IsAlive() ? Sold : Destroyed, PlaceOf(tower));
    }
    case SimEventType::DefenseTowerDestroyed: {
        const DefenseTower& tower = *event.As<DefenseTowerEvent>().Tower;
        return Play(tower.Body.IsAlive() ? Sold : Destroyed, PlaceOf(tower));
    }
    case SimEventType::ResourceExtractorDestroyed:
        return Play(Destroyed, PlaceOf(*event.As<ResourceExtractorEvent>().Extractor));

    case SimEventType::SlugTowerTookDamage: {
        const auto& hit = event.As<SlugTowerHealthChangedEvent>();
        return PlayHit(hit.Damage, PlaceOf(*hit.Tower));
    }
    case SimEventType::DefenseTowerHealthChanged: {
        const auto& hit = event.As<DefenseTowerHealthChangedEvent>();
        return PlayHit(hit.Amount, PlaceOf(*hit.Tower));
    }
    case SimEventType::NexusTookDamage: {
        const Nexus& nexus = *event.As<NexusTookDamageEvent>().Nexus;
        if (IsOurs(nexus))
            Play(OurNexusHit, PlaceOf(nexus));
        return Play(NexusHit, PlaceOf(nexus));
    }

    case SimEventType::DefenseTowerUsedAbility:
        return Play(TowerShoots, PlaceOf(*event.As<DefenseTowerEvent>().Tower));
    case SimEventType::SlugTowerSlugsTrained: {
        const UnitTower& tower = *event.As<SlugTowerEvent>().Tower;
        return IsOurs(tower) ? Play(SlugsTrained, PlaceOf(tower)) : void();
    }
    default:
        return;
    }
}

// Players hear their own building sites, and learn of the others' by seeing them.
void ArenaSounds::PlayWork(const Kind& kind, const BaseEntity& building)
{
    if (_teams->IsLocalPlayer(building.Owner().TryGetPlayerOwner()))
        Play(kind, PlaceOf(building));
}

// The strongest element is heard. Healing is silent.
void ArenaSounds::PlayHit(const Damage& damage, const Vector3& place)
{
    if (damage.TotalDamage() == 0)
        return;
    const std::pair<int, const Kind*> elements[] = {{damage.Physical + damage.Psychic, &Hit},
                                                    {damage.Fire, &FireHit},
                                                    {damage.Cold, &ColdHit},
                                                    {damage.Electric, &SparkHit}};
    Play(*std::ranges::max_element(elements, {}, &std::pair<int, const Kind*>::first)->second, place);
}

void ArenaSounds::PlayCapture(const SimTeam* newOwner, const Vector3& place)
{
    Play(newOwner == _teams->LocalPlayerTeam() ? Captured : Lost, place);
}

// The one that has only just begun to cool down.
void ArenaSounds::PlayAbility(const GorvaldEvent& event)
{
    const SimPlayer* owner = event.Gorvald->Owner().TryGetPlayerOwner();
    if (!owner || owner->Abilities.All.empty())
        return;
    const auto share = [](const GorvaldAbility& ability) {
        const Fixed total = ability.Cooldown.TotalSeconds;
        return total > 0 ? ability.Cooldown.SecondsRemaining / total : Fixed(0);
    };
    const GorvaldAbility& used = *std::ranges::max_element(owner->Abilities.All, {}, share);
    Play(SoundOf(used.AbilityData->SlotFlags), PlaceOf(*event.Gorvald));
}

// Who is trained comes later, so the payment is heard. Whatever else one buys is heard itself.
void ArenaSounds::OnOrder(const UnscheduledLocalCommand& order)
{
    if (IsOneOf<SimCommand_QueueUnitToTrain, SimCommand_BuildWorker>(order.Command) &&
        _teams->IsLocalPlayer(order.Player))
        _player->Answer(_assets->Get<AudioClip>("Sounds/coin"));
}

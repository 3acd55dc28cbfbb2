#pragma once
#include <cstdint>

namespace QvSim
{

enum class SimEventType : std::int32_t {
    None,
    EnergyReceived,
    EnergySpent,
    SlugSpawned,
    SlugDespawned,
    SlugDestroyed,
    SlugUsedAbility,
    SlugTookDamage,
    SlugAddedStatusEffect,
    SlugRemovedStatusEffect,
    WorkerSpawned,
    WorkerDestroyed,
    WorkerTookDamage,
    GroupSpawned,
    ProjectileFired,
    ProjectileCollided,
    ProjectileAborted,
    SlugTowerSpawned,
    SlugTowerFinishedConstruction,
    SlugTowerDestroyed,
    SlugTowerTookDamage,
    SlugTowerUpgradeResearched,
    SlugTowerSlugsTrained,
    SlugTowerSlugsQueued,
    SlugTowerSlugsStartedTraining,
    DefenseTowerSpawned,
    DefenseTowerFinishedConstruction,
    DefenseTowerDestroyed,
    DefenseTowerUpgradeResearched,
    DefenseTowerHealthChanged,
    DefenseTowerMaxHealthChanged,
    DefenseTowerUsedAbility,
    ResourceExtractorSpawned,
    ResourceExtractorFinishedConstruction,
    ResourceExtractorHealthChanged,
    ResourceExtractorGeneratedResources,
    ResourceExtractorDestroyed,
    NexusSpawned,
    NexusDestroyed,
    NexusTookDamage,
    NexusUpgradeResourceResearched,
    ResourcePatchSpawned,
    ResourcePatchExhausted,
    ResourcePatchCaptured,
    ResourcesHarvested,
    ResourcesDesposited,
    ResourceGeyserSpawned,
    ResourceGeyserCaptured,
    ResourceGeyserReleased,
    BuildSlotCaptured,
    BuildSlotReleased,
    EffectDispenserSpawned,
    EffectDispenserExpired,
    GorvaldSpawned,
    GorvaldDespawned,
    GorvaldMoved,
    GorvaldMovedToNexus,
    GorvaldTookDamage,
    GorvaldRespawned,
    GorvaldAbilityUsed,
    DialogueTriggered,
    NetworkPlayerSpawned,
};

// All kinds of events, each a struct derived from SimEvent. The log takes no others, and who shows or writes events
// down has to know all of these: see VisitEvent.
template <class... Kinds>
struct SimEventList {
};
using SimEvents = SimEventList<
    struct EnergyReceivedEvent, struct EnergySpentEvent, struct SlugSpawnedEvent, struct SlugDespawnedEvent,
    struct SlugDestroyedEvent, struct SlugUsedAbilityEvent, struct SlugHealthChangedEvent, struct SlugStatusAddedEvent,
    struct SlugStatusRemovedEvent, struct WorkerSpawnedEvent, struct WorkerDestroyedEvent,
    struct WorkerHealthChangedEvent, struct GroupSpawnedEvent, struct ProjectileFiredEvent,
    struct ProjectileCollidedEvent, struct SlugTowerSpawnedEvent, struct SlugTowerFinishedConstructionEvent,
    struct SlugTowerDestroyedEvent, struct SlugTowerHealthChangedEvent, struct TowerUpgradeResearchedEvent,
    struct SlugTowerSlugsTrainedEvent, struct SlugTowerSlugsQueuedEvent, struct SlugTowerSlugsStartedTrainingEvent,
    struct DefenseTowerSpawnedEvent, struct DefenseTowerFinishedConstructionEvent, struct DefenseTowerDestroyedEvent,
    struct DefenseTowerUpgradeResearchedEvent, struct DefenseTowerHealthChangedEvent,
    struct DefenseTowerMaxHealthChangedEvent, struct DefenseTowerUsedAbilityEvent, struct ResourceExtractorSpawnedEvent,
    struct ResourceExtractorFinishedConstructionEvent, struct ResourceExtractorHealthChangedEvent,
    struct ResourceExtractorGeneratedResourcesEvent, struct ResourceExtractorDestroyedEvent, struct NexusSpawnedEvent,
    struct NexusDestroyedEvent, struct NexusTookDamageEvent, struct NexusUpgradeResourceResearchedEvent,
    struct ResourcePatchSpawnedEvent, struct ResourcePatchExhaustedEvent, struct ResourcePatchCapturedEvent,
    struct WorkerHarvestedResourcesEvent, struct WorkerDepositedResourcesEvent, struct ResourceGeyserSpawnedEvent,
    struct ResourceGeyserCapturedEvent, struct ResourceGeyserReleasedEvent, struct BuildSlotCapturedEvent,
    struct BuildSlotReleasedEvent, struct EffectDispenserSpawnedEvent, struct EffectDispenserExpiredEvent,
    struct GorvaldSpawnedEvent, struct GorvaldDespawnedEvent, struct GorvaldMovedEvent, struct GorvaldMovedToNexusEvent,
    struct GorvaldHealthChangedEvent, struct GorvaldRespawnedEvent, struct GorvaldAbilityUsedEvent,
    struct DialogueEvent, struct NetworkPlayerSpawnedEvent>;

// Something that happened in the battle. Entities stand in it as pointers: read it before the next frame, when they may
// be reused.
struct SimEvent {
    SimEventType EventType = SimEventType::None;

    template <class Event>
    const Event* As() const // null for an event of another kind
    {
        return EventType == Event::Kind ? static_cast<const Event*>(this) : nullptr;
    }
};

// What most kinds derive from: their type, and the event of their group, which names whom they are about. Such a kind
// only lists what else there is to tell, and is made from all of it in order:
// `SlugUsedAbilityEvent(slug, &ability, targetPosition)`.
template <SimEventType Type, class About>
struct EventOf : About {
    static constexpr SimEventType Kind = Type;
    EventOf(const auto& subject) : About(Type, subject) {}
};

} // namespace QvSim

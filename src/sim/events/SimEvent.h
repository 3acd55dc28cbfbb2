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

// Something that happened in the battle. Each kind is a struct derived from this one; readers tell the kinds apart by
// EventType. Entities stand in it as pointers: read it before the next frame, when they may be reused.
struct SimEvent {
    SimEventType EventType = SimEventType::None;

    template <class Event>
    const Event& As() const // the caller has looked at EventType
    {
        return static_cast<const Event&>(*this);
    }
};

// What most kinds derive from: their type, and the event that names whom they are about. Such a kind only lists what
// else there is to tell, and is made from all of it in order: `SlugUsedAbilityEvent(slug, &ability, targetPosition)`.
template <SimEventType Type, class About>
struct EventOf : About {
    EventOf(const auto& subject) : About(Type, subject) {}
};

} // namespace QvSim

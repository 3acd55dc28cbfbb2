#include "sim/battles/EventText.h"

#include "base/Text.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceExtractor.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/entities/WorkerAgent.h"
#include "sim/events/BuildSlotEvents.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/NexusEvents.h"
#include "sim/events/PlayerEvents.h"
#include "sim/events/ProjectileEvents.h"
#include "sim/events/ResourceEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"

namespace QvSim
{

namespace
{
std::string ValueText(const BaseEntity* entity)
{
    return ToText(entity->Ref.GlobalId);
}
std::string ValueText(const SimTeam* team)
{
    return ToText(team ? team->TeamNumber.Value : 0);
}
std::string ValueText(const StatusEffectDI* effect)
{
    return effect->ResId;
}
std::string ValueText(FixedVector2 position)
{
    return Format("({0},{1})", position.X.Raw(), position.Y.Raw());
}
std::string ValueText(const Damage& damage)
{
    return Format("({0},{1},{2},{3},{4},{5})", damage.Physical, damage.Fire, damage.Cold, damage.Electric,
                  damage.Psychic, damage.Healing);
}
std::string ValueText(GorvaldDespawnConfig config)
{
    return ToText(static_cast<int>(config.DisappearStyle));
}
template <class Number>
    requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
std::string ValueText(Number value)
{
    return ToText(static_cast<std::int64_t>(value));
}

template <class Event, auto... Members>
std::string Line(std::string_view name, const SimEvent& event)
{
    std::string line(name);
    ((line += ' ', line += ValueText(event.As<Event>().*Members)), ...);
    return line;
}
} // namespace

std::string EventText(const SimEvent& event)
{
    switch (event.EventType) {
    case SimEventType::EnergyReceived: {
        const auto& energy = event.As<EnergyReceivedEvent>();
        return Format("EnergyReceived {0} {1} {2}", energy.PlayerNumber, energy.AmountReceived, energy.NewTotal.Raw());
    }
    case SimEventType::EnergySpent: {
        const auto& energy = event.As<EnergySpentEvent>();
        return Format("EnergySpent {0} {1} {2}", energy.PlayerNumber, energy.AmountSpent, energy.NewTotal.Raw());
    }
    case SimEventType::SlugSpawned:
        return Line<SlugSpawnedEvent, &SlugEvent::Unit, &SlugSpawnedEvent::Reason>("SlugSpawned", event);
    case SimEventType::SlugDespawned:
        return Line<SlugDespawnedEvent, &SlugDespawnedEvent::SlugGlobalId, &SlugDespawnedEvent::AtPosition,
                    &SlugDespawnedEvent::Reason>("SlugDespawned", event);
    case SimEventType::SlugDestroyed:
        return Line<SlugDestroyedEvent, &SlugEvent::Unit>("SlugDestroyed", event);
    case SimEventType::SlugUsedAbility:
        return Line<SlugUsedAbilityEvent, &SlugEvent::Unit, &SlugUsedAbilityEvent::TargetPosition>("SlugUsedAbility",
                                                                                                   event);
    case SimEventType::SlugTookDamage:
        return Line<SlugHealthChangedEvent, &SlugEvent::Unit, &SlugHealthChangedEvent::Damage,
                    &SlugHealthChangedEvent::NewHealth>("SlugTookDamage", event);
    case SimEventType::SlugAddedStatusEffect:
        return Line<SlugStatusAddedEvent, &SlugEvent::Unit, &SlugStatusAddedEvent::StatusEffect>(
            "SlugAddedStatusEffect", event);
    case SimEventType::SlugRemovedStatusEffect:
        return Line<SlugStatusRemovedEvent, &SlugEvent::Unit, &SlugStatusRemovedEvent::StatusEffect>(
            "SlugRemovedStatusEffect", event);
    case SimEventType::WorkerSpawned:
        return Line<WorkerSpawnedEvent, &WorkerSpawnedEvent::Worker>("WorkerSpawned", event);
    case SimEventType::WorkerDestroyed:
        return Line<WorkerDestroyedEvent, &WorkerDestroyedEvent::Worker>("WorkerDestroyed", event);
    case SimEventType::WorkerTookDamage:
        return Line<WorkerHealthChangedEvent, &WorkerHealthChangedEvent::Worker, &WorkerHealthChangedEvent::Damage,
                    &WorkerHealthChangedEvent::NewTotal>("WorkerTookDamage", event);
    case SimEventType::GroupSpawned:
        return Line<GroupSpawnedEvent, &GroupSpawnedEvent::Group>("GroupSpawned", event);
    case SimEventType::ProjectileFired:
        return Line<ProjectileFiredEvent, &ProjectileFiredEvent::Projectile, &ProjectileFiredEvent::StartPosition>(
            "ProjectileFired", event);
    case SimEventType::ProjectileCollided:
        return Line<ProjectileCollidedEvent, &ProjectileCollidedEvent::Projectile,
                    &ProjectileCollidedEvent::TargetPosition>("ProjectileCollided", event);
    case SimEventType::SlugTowerSpawned:
        return Line<SlugTowerSpawnedEvent, &SlugTowerEvent::Tower>("SlugTowerSpawned", event);
    case SimEventType::SlugTowerFinishedConstruction:
        return Line<SlugTowerFinishedConstructionEvent, &SlugTowerEvent::Tower>("SlugTowerFinishedConstruction", event);
    case SimEventType::SlugTowerDestroyed:
        return Line<SlugTowerDestroyedEvent, &SlugTowerEvent::Tower>("SlugTowerDestroyed", event);
    case SimEventType::SlugTowerTookDamage:
        return Line<SlugTowerHealthChangedEvent, &SlugTowerEvent::Tower, &SlugTowerHealthChangedEvent::Damage,
                    &SlugTowerHealthChangedEvent::NewHealth>("SlugTowerTookDamage", event);
    case SimEventType::SlugTowerUpgradeResearched:
        return Line<TowerUpgradeResearchedEvent, &SlugTowerEvent::Tower, &TowerUpgradeResearchedEvent::NewRank>(
            "SlugTowerUpgradeResearched", event);
    case SimEventType::SlugTowerSlugsTrained:
        return Line<SlugTowerSlugsTrainedEvent, &SlugTowerEvent::Tower, &SlugTowerSlugsTrainedEvent::NumTrained>(
            "SlugTowerSlugsTrained", event);
    case SimEventType::SlugTowerSlugsQueued:
        return Line<SlugTowerSlugsQueuedEvent, &SlugTowerEvent::Tower, &SlugTowerSlugsQueuedEvent::NumQueued>(
            "SlugTowerSlugsQueued", event);
    case SimEventType::SlugTowerSlugsStartedTraining:
        return Line<SlugTowerSlugsStartedTrainingEvent, &SlugTowerEvent::Tower,
                    &SlugTowerSlugsStartedTrainingEvent::NumTraining, &SlugTowerSlugsStartedTrainingEvent::NumQueued>(
            "SlugTowerSlugsStartedTraining", event);
    case SimEventType::DefenseTowerSpawned:
        return Line<DefenseTowerSpawnedEvent, &DefenseTowerEvent::Tower>("DefenseTowerSpawned", event);
    case SimEventType::DefenseTowerFinishedConstruction:
        return Line<DefenseTowerFinishedConstructionEvent, &DefenseTowerEvent::Tower>(
            "DefenseTowerFinishedConstruction", event);
    case SimEventType::DefenseTowerDestroyed:
        return Line<DefenseTowerDestroyedEvent, &DefenseTowerEvent::Tower>("DefenseTowerDestroyed", event);
    case SimEventType::DefenseTowerUpgradeResearched:
        return Line<DefenseTowerUpgradeResearchedEvent, &DefenseTowerEvent::Tower,
                    &DefenseTowerUpgradeResearchedEvent::NewRank>("DefenseTowerUpgradeResearched", event);
    case SimEventType::DefenseTowerHealthChanged:
        return Line<DefenseTowerHealthChangedEvent, &DefenseTowerEvent::Tower, &DefenseTowerHealthChangedEvent::Amount,
                    &DefenseTowerHealthChangedEvent::RemainingHealth>("DefenseTowerHealthChanged", event);
    case SimEventType::DefenseTowerMaxHealthChanged:
        return Line<DefenseTowerMaxHealthChangedEvent, &DefenseTowerEvent::Tower,
                    &DefenseTowerMaxHealthChangedEvent::NewMaxHealth>("DefenseTowerMaxHealthChanged", event);
    case SimEventType::DefenseTowerUsedAbility:
        return Line<DefenseTowerUsedAbilityEvent, &DefenseTowerEvent::Tower,
                    &DefenseTowerUsedAbilityEvent::TargetPosition>("DefenseTowerUsedAbility", event);
    case SimEventType::ResourceExtractorSpawned:
        return Line<ResourceExtractorSpawnedEvent, &ResourceExtractorEvent::Extractor>("ResourceExtractorSpawned",
                                                                                       event);
    case SimEventType::ResourceExtractorFinishedConstruction:
        return Line<ResourceExtractorFinishedConstructionEvent, &ResourceExtractorEvent::Extractor>(
            "ResourceExtractorFinishedConstruction", event);
    case SimEventType::ResourceExtractorHealthChanged:
        return Line<ResourceExtractorHealthChangedEvent, &ResourceExtractorEvent::Extractor,
                    &ResourceExtractorHealthChangedEvent::Amount, &ResourceExtractorHealthChangedEvent::NewTotal>(
            "ResourceExtractorHealthChanged", event);
    case SimEventType::ResourceExtractorGeneratedResources:
        return Line<ResourceExtractorGeneratedResourcesEvent, &ResourceExtractorEvent::Extractor,
                    &ResourceExtractorGeneratedResourcesEvent::Amount>("ResourceExtractorGeneratedResources", event);
    case SimEventType::ResourceExtractorDestroyed:
        return Line<ResourceExtractorDestroyedEvent, &ResourceExtractorEvent::Extractor>("ResourceExtractorDestroyed",
                                                                                         event);
    case SimEventType::NexusSpawned:
        return Line<NexusSpawnedEvent, &NexusSpawnedEvent::Nexus>("NexusSpawned", event);
    case SimEventType::NexusDestroyed:
        return Line<NexusDestroyedEvent, &NexusDestroyedEvent::Nexus>("NexusDestroyed", event);
    case SimEventType::NexusTookDamage:
        return Line<NexusTookDamageEvent, &NexusTookDamageEvent::Nexus, &NexusTookDamageEvent::Amount,
                    &NexusTookDamageEvent::NewTotal>("NexusTookDamage", event);
    case SimEventType::NexusUpgradeResourceResearched:
        return Line<NexusUpgradeResourceResearchedEvent, &NexusUpgradeResourceResearchedEvent::Nexus,
                    &NexusUpgradeResourceResearchedEvent::Rank>("NexusUpgradeResourceResearched", event);
    case SimEventType::ResourcePatchSpawned:
        return Line<ResourcePatchSpawnedEvent, &ResourcePatchSpawnedEvent::Patch>("ResourcePatchSpawned", event);
    case SimEventType::ResourcePatchCaptured:
        return Line<ResourcePatchCapturedEvent, &ResourcePatchCapturedEvent::Patch,
                    &ResourcePatchCapturedEvent::CapturingTeam>("ResourcePatchCaptured", event);
    case SimEventType::ResourcesHarvested:
        return Line<WorkerHarvestedResourcesEvent, &WorkerHarvestedResourcesEvent::Worker,
                    &WorkerHarvestedResourcesEvent::Amount>("ResourcesHarvested", event);
    case SimEventType::ResourcesDesposited:
        return Line<WorkerDepositedResourcesEvent, &WorkerDepositedResourcesEvent::Worker,
                    &WorkerDepositedResourcesEvent::Amount>("ResourcesDesposited", event);
    case SimEventType::ResourceGeyserSpawned:
        return Line<ResourceGeyserSpawnedEvent, &ResourceGeyserEvent::Geyser>("ResourceGeyserSpawned", event);
    case SimEventType::ResourceGeyserCaptured:
        return Line<ResourceGeyserCapturedEvent, &ResourceGeyserEvent::Geyser, &ResourceGeyserCapturedEvent::NewOwner>(
            "ResourceGeyserCaptured", event);
    case SimEventType::ResourceGeyserReleased:
        return Line<ResourceGeyserReleasedEvent, &ResourceGeyserEvent::Geyser>("ResourceGeyserReleased", event);
    case SimEventType::BuildSlotCaptured:
        return Line<BuildSlotCapturedEvent, &BuildSlotCapturedEvent::Slot, &BuildSlotCapturedEvent::NewOwner>(
            "BuildSlotCaptured", event);
    case SimEventType::BuildSlotReleased:
        return Line<BuildSlotReleasedEvent, &BuildSlotReleasedEvent::Slot>("BuildSlotReleased", event);
    case SimEventType::EffectDispenserSpawned:
        return Line<EffectDispenserSpawnedEvent, &EffectDispenserSpawnedEvent::Dispenser>("EffectDispenserSpawned",
                                                                                          event);
    case SimEventType::EffectDispenserExpired:
        return Line<EffectDispenserExpiredEvent, &EffectDispenserExpiredEvent::Dispenser>("EffectDispenserExpired",
                                                                                          event);
    case SimEventType::GorvaldSpawned:
        return Line<GorvaldSpawnedEvent, &GorvaldEvent::Gorvald>("GorvaldSpawned", event);
    case SimEventType::GorvaldDespawned:
        return Line<GorvaldDespawnedEvent, &GorvaldDespawnedEvent::GorvaldRefId, &GorvaldDespawnedEvent::DespawnConfig>(
            "GorvaldDespawned", event);
    case SimEventType::GorvaldMoved:
        return Line<GorvaldMovedEvent, &GorvaldEvent::Gorvald, &GorvaldMovedEvent::TowerSlotPosition>("GorvaldMoved",
                                                                                                      event);
    case SimEventType::GorvaldMovedToNexus:
        return Line<GorvaldMovedToNexusEvent, &GorvaldEvent::Gorvald, &GorvaldMovedToNexusEvent::NexusPosition>(
            "GorvaldMovedToNexus", event);
    case SimEventType::GorvaldTookDamage:
        return Line<GorvaldHealthChangedEvent, &GorvaldEvent::Gorvald, &GorvaldHealthChangedEvent::Amount,
                    &GorvaldHealthChangedEvent::RemainingHealth>("GorvaldTookDamage", event);
    case SimEventType::GorvaldRespawned:
        return Line<GorvaldRespawnedEvent, &GorvaldEvent::Gorvald>("GorvaldRespawned", event);
    case SimEventType::GorvaldAbilityUsed:
        return Line<GorvaldAbilityUsedEvent, &GorvaldEvent::Gorvald>("GorvaldAbilityUsed", event);
    case SimEventType::None:
    case SimEventType::ProjectileAborted:
    case SimEventType::ResourcePatchExhausted:
    case SimEventType::DialogueTriggered:
    case SimEventType::NetworkPlayerSpawned:
        break;
    }
    return Format("Event {0}", static_cast<int>(event.EventType));
}

} // namespace QvSim

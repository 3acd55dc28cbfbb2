#include "sim/battles/EventText.h"

#include "base/Fields.h"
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
#include "sim/events/DialogueEvents.h"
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

// The event's name, then the values of these members.
template <SimEventType Type, class... Events, class... Values>
std::string Line(const SimEvent& event, Values Events::*... members)
{
    std::string line(MemberName<Type>());
    ((line += ' ', line += ValueText(event.As<Events>().*members)), ...);
    return line;
}
} // namespace

std::string EventText(const SimEvent& event)
{
    using enum SimEventType;
    switch (event.EventType) {
    case EnergyReceived: {
        const auto& energy = event.As<EnergyReceivedEvent>();
        return Format("EnergyReceived {0} {1} {2}", energy.PlayerNumber, energy.AmountReceived, energy.NewTotal.Raw());
    }
    case EnergySpent: {
        const auto& energy = event.As<EnergySpentEvent>();
        return Format("EnergySpent {0} {1} {2}", energy.PlayerNumber, energy.AmountSpent, energy.NewTotal.Raw());
    }

    case SlugSpawned:
        return Line<SlugSpawned>(event, &SlugEvent::Unit, &SlugSpawnedEvent::Reason);
    case SlugDespawned:
        return Line<SlugDespawned>(event, &SlugDespawnedEvent::SlugGlobalId, &SlugDespawnedEvent::AtPosition,
                                   &SlugDespawnedEvent::Reason);
    case SlugDestroyed:
        return Line<SlugDestroyed>(event, &SlugEvent::Unit);
    case SlugUsedAbility:
        return Line<SlugUsedAbility>(event, &SlugEvent::Unit, &SlugUsedAbilityEvent::TargetPosition);
    case SlugTookDamage:
        return Line<SlugTookDamage>(event, &SlugEvent::Unit, &SlugHealthChangedEvent::Damage,
                                    &SlugHealthChangedEvent::NewHealth);
    case SlugAddedStatusEffect:
        return Line<SlugAddedStatusEffect>(event, &SlugEvent::Unit, &SlugStatusAddedEvent::StatusEffect);
    case SlugRemovedStatusEffect:
        return Line<SlugRemovedStatusEffect>(event, &SlugEvent::Unit, &SlugStatusRemovedEvent::StatusEffect);
    case GroupSpawned:
        return Line<GroupSpawned>(event, &GroupSpawnedEvent::Group);

    case ProjectileFired:
        return Line<ProjectileFired>(event, &ProjectileEvent::Projectile, &ProjectileFiredEvent::StartPosition);
    case ProjectileCollided:
        return Line<ProjectileCollided>(event, &ProjectileEvent::Projectile, &ProjectileCollidedEvent::TargetPosition);
    case EffectDispenserSpawned:
        return Line<EffectDispenserSpawned>(event, &EffectDispenserEvent::Dispenser);
    case EffectDispenserExpired:
        return Line<EffectDispenserExpired>(event, &EffectDispenserEvent::Dispenser);

    case SlugTowerSpawned:
        return Line<SlugTowerSpawned>(event, &SlugTowerEvent::Tower);
    case SlugTowerFinishedConstruction:
        return Line<SlugTowerFinishedConstruction>(event, &SlugTowerEvent::Tower);
    case SlugTowerDestroyed:
        return Line<SlugTowerDestroyed>(event, &SlugTowerEvent::Tower);
    case SlugTowerTookDamage:
        return Line<SlugTowerTookDamage>(event, &SlugTowerEvent::Tower, &SlugTowerHealthChangedEvent::Damage,
                                         &SlugTowerHealthChangedEvent::NewHealth);
    case SlugTowerUpgradeResearched:
        return Line<SlugTowerUpgradeResearched>(event, &SlugTowerEvent::Tower, &TowerUpgradeResearchedEvent::NewRank);
    case SlugTowerSlugsTrained:
        return Line<SlugTowerSlugsTrained>(event, &SlugTowerEvent::Tower, &SlugTowerSlugsTrainedEvent::NumTrained);
    case SlugTowerSlugsQueued:
        return Line<SlugTowerSlugsQueued>(event, &SlugTowerEvent::Tower, &SlugTowerSlugsQueuedEvent::NumQueued);
    case SlugTowerSlugsStartedTraining:
        return Line<SlugTowerSlugsStartedTraining>(event, &SlugTowerEvent::Tower,
                                                   &SlugTowerSlugsStartedTrainingEvent::NumTraining,
                                                   &SlugTowerSlugsStartedTrainingEvent::NumQueued);

    case DefenseTowerSpawned:
        return Line<DefenseTowerSpawned>(event, &DefenseTowerEvent::Tower);
    case DefenseTowerFinishedConstruction:
        return Line<DefenseTowerFinishedConstruction>(event, &DefenseTowerEvent::Tower);
    case DefenseTowerDestroyed:
        return Line<DefenseTowerDestroyed>(event, &DefenseTowerEvent::Tower);
    case DefenseTowerUpgradeResearched:
        return Line<DefenseTowerUpgradeResearched>(event, &DefenseTowerEvent::Tower,
                                                   &DefenseTowerUpgradeResearchedEvent::NewRank);
    case DefenseTowerHealthChanged:
        return Line<DefenseTowerHealthChanged>(event, &DefenseTowerEvent::Tower,
                                               &DefenseTowerHealthChangedEvent::Amount,
                                               &DefenseTowerHealthChangedEvent::RemainingHealth);
    case DefenseTowerMaxHealthChanged:
        return Line<DefenseTowerMaxHealthChanged>(event, &DefenseTowerEvent::Tower,
                                                  &DefenseTowerMaxHealthChangedEvent::NewMaxHealth);
    case DefenseTowerUsedAbility:
        return Line<DefenseTowerUsedAbility>(event, &DefenseTowerEvent::Tower,
                                             &DefenseTowerUsedAbilityEvent::TargetPosition);

    case NexusSpawned:
        return Line<NexusSpawned>(event, &NexusEvent::Nexus);
    case NexusDestroyed:
        return Line<NexusDestroyed>(event, &NexusEvent::Nexus);
    case NexusTookDamage:
        return Line<NexusTookDamage>(event, &NexusEvent::Nexus, &NexusTookDamageEvent::Amount,
                                     &NexusTookDamageEvent::NewTotal);
    case NexusUpgradeResourceResearched:
        return Line<NexusUpgradeResourceResearched>(event, &NexusEvent::Nexus,
                                                    &NexusUpgradeResourceResearchedEvent::Rank);

    case ResourceExtractorSpawned:
        return Line<ResourceExtractorSpawned>(event, &ResourceExtractorEvent::Extractor);
    case ResourceExtractorFinishedConstruction:
        return Line<ResourceExtractorFinishedConstruction>(event, &ResourceExtractorEvent::Extractor);
    case ResourceExtractorDestroyed:
        return Line<ResourceExtractorDestroyed>(event, &ResourceExtractorEvent::Extractor);
    case ResourceExtractorHealthChanged:
        return Line<ResourceExtractorHealthChanged>(event, &ResourceExtractorEvent::Extractor,
                                                    &ResourceExtractorHealthChangedEvent::Amount,
                                                    &ResourceExtractorHealthChangedEvent::NewTotal);
    case ResourceExtractorGeneratedResources:
        return Line<ResourceExtractorGeneratedResources>(event, &ResourceExtractorEvent::Extractor,
                                                         &ResourceExtractorGeneratedResourcesEvent::Amount);
    case ResourceGeyserSpawned:
        return Line<ResourceGeyserSpawned>(event, &ResourceGeyserEvent::Geyser);
    case ResourceGeyserReleased:
        return Line<ResourceGeyserReleased>(event, &ResourceGeyserEvent::Geyser);
    case ResourceGeyserCaptured:
        return Line<ResourceGeyserCaptured>(event, &ResourceGeyserEvent::Geyser,
                                            &ResourceGeyserCapturedEvent::NewOwner);
    case BuildSlotCaptured:
        return Line<BuildSlotCaptured>(event, &BuildSlotEvent::Slot, &BuildSlotCapturedEvent::NewOwner);
    case BuildSlotReleased:
        return Line<BuildSlotReleased>(event, &BuildSlotEvent::Slot);
    case ResourcePatchSpawned:
        return Line<ResourcePatchSpawned>(event, &ResourcePatchEvent::Patch);
    case ResourcePatchCaptured:
        return Line<ResourcePatchCaptured>(event, &ResourcePatchEvent::Patch,
                                           &ResourcePatchCapturedEvent::CapturingTeam);

    case WorkerSpawned:
        return Line<WorkerSpawned>(event, &WorkerEvent::Worker);
    case WorkerDestroyed:
        return Line<WorkerDestroyed>(event, &WorkerEvent::Worker);
    case WorkerTookDamage:
        return Line<WorkerTookDamage>(event, &WorkerEvent::Worker, &WorkerHealthChangedEvent::Damage,
                                      &WorkerHealthChangedEvent::NewTotal);
    case ResourcesHarvested:
        return Line<ResourcesHarvested>(event, &WorkerEvent::Worker, &WorkerHarvestedResourcesEvent::Amount);
    case ResourcesDesposited:
        return Line<ResourcesDesposited>(event, &WorkerEvent::Worker, &WorkerDepositedResourcesEvent::Amount);

    case GorvaldSpawned:
        return Line<GorvaldSpawned>(event, &GorvaldEvent::Gorvald);
    case GorvaldRespawned:
        return Line<GorvaldRespawned>(event, &GorvaldEvent::Gorvald);
    case GorvaldAbilityUsed:
        return Line<GorvaldAbilityUsed>(event, &GorvaldEvent::Gorvald);
    case GorvaldDespawned:
        return Line<GorvaldDespawned>(event, &GorvaldDespawnedEvent::GorvaldRefId,
                                      &GorvaldDespawnedEvent::DespawnConfig);
    case GorvaldMoved:
        return Line<GorvaldMoved>(event, &GorvaldEvent::Gorvald, &GorvaldMovedEvent::TowerSlotPosition);
    case GorvaldMovedToNexus:
        return Line<GorvaldMovedToNexus>(event, &GorvaldEvent::Gorvald, &GorvaldMovedToNexusEvent::NexusPosition);
    case GorvaldTookDamage:
        return Line<GorvaldTookDamage>(event, &GorvaldEvent::Gorvald, &GorvaldHealthChangedEvent::Amount,
                                       &GorvaldHealthChangedEvent::RemainingHealth);

    case DialogueTriggered:
        return Format("DialogueTriggered {0}", event.As<DialogueEvent>().Text);
    case NetworkPlayerSpawned:
        return Line<NetworkPlayerSpawned>(event, &NetworkPlayerSpawnedEvent::PlayerNumber,
                                          &NetworkPlayerSpawnedEvent::NetworkPlayerNumber);

    case None: // nobody adds these
    case ProjectileAborted:
    case ResourcePatchExhausted:
        break;
    }
    return Format("Event {0}", static_cast<int>(event.EventType));
}

} // namespace QvSim

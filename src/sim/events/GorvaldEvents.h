#pragma once
#include "sim/entities/Gorvald.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct GorvaldAbility;

struct GorvaldDespawnConfig {
    enum class Style { DestroyedInBattle, TeleportAway };
    Style DisappearStyle = Style::DestroyedInBattle;
};

struct GorvaldEvent : SimEvent {
    GorvaldEvent(SimEventType type, const QvSim::Gorvald& gorvald) : SimEvent{type}, Gorvald(&gorvald) {}
    const QvSim::Gorvald* Gorvald;
};

struct GorvaldSpawnedEvent : EventOf<SimEventType::GorvaldSpawned, GorvaldEvent> {
};
struct GorvaldRespawnedEvent : EventOf<SimEventType::GorvaldRespawned, GorvaldEvent> {
};
struct GorvaldDespawnedEvent : EventOf<SimEventType::GorvaldDespawned, GorvaldEvent> {
    GorvaldDespawnedEvent(const QvSim::Gorvald& gorvald, GorvaldDespawnConfig config)
        : EventOf(gorvald),
          GorvaldRefId(gorvald.Ref.GlobalId),
          Owner(gorvald.Configuration().Owner),
          GorvaldInstanceData(&gorvald.Data()),
          DespawnConfig(config)
    {
    }
    std::uint64_t GorvaldRefId;
    const SimPlayer* Owner;
    const ISimGorvaldInstanceData* GorvaldInstanceData;
    GorvaldDespawnConfig DespawnConfig;
};
struct GorvaldMovedEvent : EventOf<SimEventType::GorvaldMoved, GorvaldEvent> {
    std::uint64_t SlotRefId;
    FixedVector2 TowerSlotPosition;
};
struct GorvaldMovedToNexusEvent : EventOf<SimEventType::GorvaldMovedToNexus, GorvaldEvent> {
    FixedVector2 NexusPosition;
};
struct GorvaldHealthChangedEvent : EventOf<SimEventType::GorvaldTookDamage, GorvaldEvent> {
    Damage Amount;
    int RemainingHealth;
};
struct GorvaldAbilityUsedEvent : EventOf<SimEventType::GorvaldAbilityUsed, GorvaldEvent> {
    const GorvaldAbility* Ability;
};

} // namespace QvSim

#pragma once
#include "sim/entities/Gorvald.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct GorvaldDespawnConfig {
    enum class Style { DestroyedInBattle, TeleportAway };
    Style DisappearStyle = Style::DestroyedInBattle;
};

struct GorvaldEvent : SimEvent {
    GorvaldEvent(SimEventType type, const QvSim::Gorvald& gorvald) : SimEvent{type}, Gorvald(&gorvald) {}
    const QvSim::Gorvald* Gorvald;
};

struct GorvaldSpawnedEvent : GorvaldEvent {
    explicit GorvaldSpawnedEvent(const QvSim::Gorvald& gorvald) : GorvaldEvent(SimEventType::GorvaldSpawned, gorvald) {}
};

struct GorvaldDespawnedEvent : GorvaldEvent {
    GorvaldDespawnedEvent(const QvSim::Gorvald& gorvald, GorvaldDespawnConfig config)
        : GorvaldEvent(SimEventType::GorvaldDespawned, gorvald),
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

struct GorvaldMovedEvent : GorvaldEvent {
    GorvaldMovedEvent(const QvSim::Gorvald& gorvald, EntityRef slot, FixedVector2 slotPosition)
        : GorvaldEvent(SimEventType::GorvaldMoved, gorvald), SlotRefId(slot.GlobalId), TowerSlotPosition(slotPosition)
    {
    }
    std::uint64_t SlotRefId;
    FixedVector2 TowerSlotPosition;
};

struct GorvaldMovedToNexusEvent : GorvaldEvent {
    GorvaldMovedToNexusEvent(const QvSim::Gorvald& gorvald, FixedVector2 nexusPosition)
        : GorvaldEvent(SimEventType::GorvaldMovedToNexus, gorvald), NexusPosition(nexusPosition)
    {
    }
    FixedVector2 NexusPosition;
};

struct GorvaldHealthChangedEvent : GorvaldEvent {
    GorvaldHealthChangedEvent(const QvSim::Gorvald& gorvald, const Damage& amount, int remainingHealth)
        : GorvaldEvent(SimEventType::GorvaldTookDamage, gorvald), Amount(amount), RemainingHealth(remainingHealth)
    {
    }
    Damage Amount;
    int RemainingHealth;
};

struct GorvaldRespawnedEvent : GorvaldEvent {
    explicit GorvaldRespawnedEvent(const QvSim::Gorvald& gorvald)
        : GorvaldEvent(SimEventType::GorvaldRespawned, gorvald)
    {
    }
};

struct GorvaldAbilityUsedEvent : GorvaldEvent {
    explicit GorvaldAbilityUsedEvent(const QvSim::Gorvald& gorvald)
        : GorvaldEvent(SimEventType::GorvaldAbilityUsed, gorvald)
    {
    }
};

} // namespace QvSim

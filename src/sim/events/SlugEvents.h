#pragma once
#include "sim/entities/UnitAgent.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct SlugEvent : SimEvent {
    SlugEvent(SimEventType type, const UnitAgent& unit) : SimEvent{type}, Unit(&unit) {}
    const UnitAgent* Unit;
};

struct SlugSpawnedEvent : SlugEvent {
    SlugSpawnedEvent(const UnitAgent& unit, UnitSpawnReason reason)
        : SlugEvent(SimEventType::SlugSpawned, unit), Reason(reason)
    {
    }
    UnitSpawnReason Reason;
};

// A slug left the field alive. It is recycled at the end of the frame, so this holds what a view needs of it.
struct SlugDespawnedEvent : SimEvent {
    SlugDespawnedEvent(const UnitAgent& unit, UnitDespawnReason reason)
        : SimEvent{SimEventType::SlugDespawned},
          SlugGlobalId(unit.Ref.GlobalId),
          AtPosition(unit.Position),
          Owner(unit.Owner().TryGetPlayerOwner()),
          SimSlugInstanceData(unit.Data),
          Reason(reason)
    {
    }
    std::uint64_t SlugGlobalId;
    FixedVector2 AtPosition;
    const SimPlayer* Owner;
    const ISimSlugInstanceData* SimSlugInstanceData;
    UnitDespawnReason Reason;
};

struct SlugDestroyedEvent : SlugEvent {
    explicit SlugDestroyedEvent(const UnitAgent& unit) : SlugEvent(SimEventType::SlugDestroyed, unit) {}
};

struct SlugUsedAbilityEvent : SlugEvent {
    SlugUsedAbilityEvent(const UnitAgent& unit, const SlugAbility& ability, FixedVector2 targetPosition)
        : SlugEvent(SimEventType::SlugUsedAbility, unit), Ability(&ability), TargetPosition(targetPosition)
    {
    }
    const SlugAbility* Ability;
    FixedVector2 TargetPosition;
};

// Healing too, also when the slug was in full health.
struct SlugHealthChangedEvent : SlugEvent {
    SlugHealthChangedEvent(const UnitAgent& unit, const QvSim::Damage& damage, int newHealth)
        : SlugEvent(SimEventType::SlugTookDamage, unit), Damage(damage), NewHealth(newHealth)
    {
    }
    QvSim::Damage Damage;
    int NewHealth;
};

struct SlugStatusAddedEvent : SlugEvent {
    SlugStatusAddedEvent(const UnitAgent& unit, const StatusEffectDI& effect)
        : SlugEvent(SimEventType::SlugAddedStatusEffect, unit), StatusEffect(&effect)
    {
    }
    const StatusEffectDI* StatusEffect;
};

struct SlugStatusRemovedEvent : SlugEvent {
    SlugStatusRemovedEvent(const UnitAgent& unit, const StatusEffectDI& effect)
        : SlugEvent(SimEventType::SlugRemovedStatusEffect, unit), StatusEffect(&effect)
    {
    }
    const StatusEffectDI* StatusEffect;
};

struct GroupSpawnedEvent : SimEvent {
    explicit GroupSpawnedEvent(const UnitGroup& group) : SimEvent{SimEventType::GroupSpawned}, Group(&group) {}
    const UnitGroup* Group;
};

} // namespace QvSim

#pragma once
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct ProjectileFiredEvent : SimEvent {
    explicit ProjectileFiredEvent(const SimpleProjectile& projectile)
        : SimEvent{SimEventType::ProjectileFired}, Projectile(&projectile), StartPosition(projectile.Position)
    {
    }
    const SimpleProjectile* Projectile;
    FixedVector2 StartPosition; // it may have moved already in the same frame
};

struct ProjectileCollidedEvent : SimEvent {
    ProjectileCollidedEvent(const SimpleProjectile& projectile, FixedVector2 targetPosition)
        : SimEvent{SimEventType::ProjectileCollided}, Projectile(&projectile), TargetPosition(targetPosition)
    {
    }
    const SimpleProjectile* Projectile;
    FixedVector2 TargetPosition;
};

struct EffectDispenserSpawnedEvent : SimEvent {
    explicit EffectDispenserSpawnedEvent(const EffectDispenser& dispenser)
        : SimEvent{SimEventType::EffectDispenserSpawned}, Dispenser(&dispenser)
    {
    }
    const EffectDispenser* Dispenser;
};

struct EffectDispenserExpiredEvent : SimEvent {
    explicit EffectDispenserExpiredEvent(const EffectDispenser& dispenser)
        : SimEvent{SimEventType::EffectDispenserExpired}, Dispenser(&dispenser)
    {
    }
    const EffectDispenser* Dispenser;
};

} // namespace QvSim

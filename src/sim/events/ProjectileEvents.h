#pragma once
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct ProjectileEvent : SimEvent {
    ProjectileEvent(SimEventType type, const SimpleProjectile& projectile) : SimEvent{type}, Projectile(&projectile) {}
    const SimpleProjectile* Projectile;
};

struct ProjectileFiredEvent : EventOf<SimEventType::ProjectileFired, ProjectileEvent> {
    FixedVector2 StartPosition; // it may have moved already in the same frame
};
struct ProjectileCollidedEvent : EventOf<SimEventType::ProjectileCollided, ProjectileEvent> {
    FixedVector2 TargetPosition;
};

struct EffectDispenserEvent : SimEvent {
    EffectDispenserEvent(SimEventType type, const EffectDispenser& dispenser) : SimEvent{type}, Dispenser(&dispenser) {}
    const EffectDispenser* Dispenser;
};

struct EffectDispenserSpawnedEvent : EventOf<SimEventType::EffectDispenserSpawned, EffectDispenserEvent> {
};
struct EffectDispenserExpiredEvent : EventOf<SimEventType::EffectDispenserExpired, EffectDispenserEvent> {
};

} // namespace QvSim

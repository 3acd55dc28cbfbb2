#pragma once
#include "sim/entities/SimpleProjectile.h"

namespace QvSim
{

using ProjStats = ProjectileMovementConfiguration;

// Lets any entity fly after a target as projectiles do. While the target is gone it waits where it is.
class SimpleProjectileMovement
{
public:
    void Configure(BaseEntity& moved, const Target& target, const ProjStats& stats, const SimWorld& world);
    void UpdateMovement(Fixed deltaSeconds);

    const Target& CurrentTarget() const { return _flight.Configuration().Target; }
    const ProjStats& Stats() const { return _flight.Configuration().Movement; }
    bool HasHitTarget() const { return _flight.ArrivedAtTarget; }
    FixedVector2 CurrentVelocity() const { return _flight.CurrentVelocity; }
    std::optional<FixedVector2> CurrentDirection() const { return _flight.CurrentDirection; }
    Fixed CurrentSpeed() const { return _flight.CurrentSpeed; }

private:
    SimpleProjectile _flight; // belongs to no battle
    BaseEntity* _moved = nullptr;
    const SimWorld* _world = nullptr;
};

} // namespace QvSim

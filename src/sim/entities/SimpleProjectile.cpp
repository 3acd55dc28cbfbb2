#include "sim/entities/SimpleProjectile.h"

#include "sim/kinds/ProjectileDI.h"

namespace QvSim
{

void SimpleProjectile::Configure(const Config& config, FixedVector2 start, const SimWorld& world)
{
    _config = config;
    Position = start;
    CurrentSpeed = config.Movement.InitialSpeed;
    CurrentDirection.reset();
    CurrentVelocity = {};

    const FixedVector2 way = config.Target.Position(world) - Position;
    ArrivedAtTarget = way == FixedVector2{};
    if (!ArrivedAtTarget) {
        CurrentDirection = Normalized(way);
        CurrentVelocity = *CurrentDirection * CurrentSpeed;
    }
}

void SimpleProjectile::UpdateMovement(Fixed deltaSeconds, const SimWorld& world)
{
    if (ArrivedAtTarget)
        return;
    const FixedVector2 aim = _config.Target.Follow(world);
    const FixedVector2 way = aim - Position;
    if (way == FixedVector2{}) {
        ArrivedAtTarget = true;
        return;
    }
    if (CurrentSpeed < _config.Movement.MaxSpeed && _config.Movement.Acceleration != 0)
        CurrentSpeed = Min(CurrentSpeed + _config.Movement.Acceleration * deltaSeconds, _config.Movement.MaxSpeed);
    CurrentDirection = Normalized(way);
    CurrentVelocity = *CurrentDirection * CurrentSpeed;

    const Fixed step = CurrentSpeed * deltaSeconds;
    ArrivedAtTarget = SquaredMagnitude(way) <= step * step;
    Position = ArrivedAtTarget ? aim : Position + *CurrentDirection * step;
}

const std::string& SimpleProjectile::ResId() const
{
    return _config.Projectile->ResId;
}

} // namespace QvSim

#include "spare/sim/SimpleProjectileMovement.h"

#include "sim/world/SimWorld.h"

namespace QvSim
{

void SimpleProjectileMovement::Configure(BaseEntity& moved, const Target& target, const ProjStats& stats,
                                         const SimWorld& world)
{
    _moved = &moved;
    _world = &world;
    _flight.Configure({.Target = target, .Movement = stats}, moved.Position, world);
}

void SimpleProjectileMovement::UpdateMovement(Fixed deltaSeconds)
{
    const Target& target = CurrentTarget();
    if (target.Type == TargetType::Entity && !_world->EntityTables.GetBase(target.Entity))
        return;
    _flight.UpdateMovement(deltaSeconds, *_world);
    _moved->Position = _flight.Position;
}

} // namespace QvSim

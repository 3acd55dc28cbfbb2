#include "sim/components/WalkMovement.h"

namespace QvSim
{

void WalkMovement::MoveTo(FixedVector2 position, Fixed deltaSeconds)
{
    const FixedVector2 way = position - _entity.Position;
    _entity.Position = position;
    CurrentSpeed = Magnitude(way) / deltaSeconds;
    CurrentVelocity = way / deltaSeconds;
}

void WalkMovement::MoveTowards(FixedVector2 position, Fixed maxStep, Fixed deltaSeconds)
{
    const FixedVector2 way = position - _entity.Position;
    if (SquaredMagnitude(way) < maxStep * maxStep)
        return MoveTo(position, deltaSeconds);
    const FixedVector2 step = Normalized(way) * maxStep;
    _entity.Position += step;
    CurrentSpeed = maxStep / deltaSeconds;
    CurrentVelocity = step / deltaSeconds;
}

} // namespace QvSim

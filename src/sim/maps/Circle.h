#pragma once
#include "base/FixedVector2.h"

namespace QvSim
{

// An area on the map. A point on its edge lies inside, but two circles collide only if they overlap.
class Circle
{
public:
    Circle(FixedVector2 position, Fixed radius) : Position(position), Radius(radius), _squaredRadius(radius * radius) {}

    const FixedVector2 Position;
    const Fixed Radius;

    bool Contains(FixedVector2 point) const { return SquaredDistance(Position, point) <= _squaredRadius; }
    bool CollidesWith(FixedVector2 center, Fixed radius) const
    {
        const Fixed reach = Radius + radius;
        return SquaredDistance(Position, center) < reach * reach;
    }
    bool CollidesWith(const Circle& other) const { return CollidesWith(other.Position, other.Radius); }

private:
    Fixed _squaredRadius;
};

} // namespace QvSim

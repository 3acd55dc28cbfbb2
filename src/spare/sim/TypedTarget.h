#pragma once
#include "sim/world/SimWorld.h"

#include <optional>

namespace QvSim
{

// A Target that is an entity of one kind, or a place. Unlike a Target it forgets where an entity was that is gone.
template <class T>
class TypedTarget
{
public:
    explicit TypedTarget(const T& entity) : Entity(entity.Ref) {}
    explicit TypedTarget(FixedVector2 position) : _position(position) {}

    EntityRef Entity;

    std::optional<FixedVector2> Position(SimWorld& world) const
    {
        const T* entity = world.Get<T>(Entity);
        return entity ? entity->Position : _position;
    }

private:
    std::optional<FixedVector2> _position;
};

} // namespace QvSim

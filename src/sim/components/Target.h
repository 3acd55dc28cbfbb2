#pragma once
#include "base/FixedVector2.h"
#include "sim/entities/EntityRef.h"
#include "sim/state/State.h"

namespace QvSim
{

class BaseEntity;
class SimWorld;

enum class TargetType { Entity = 1, Position = 2 };

// What a projectile flies at: an entity, or a place. An entity that is gone leaves the place where it was last seen.
class Target
{
public:
    Target() = default;
    explicit Target(const BaseEntity& entity);
    explicit Target(FixedVector2 position) : Type(TargetType::Position), _position(position) {}

    TargetType Type = TargetType::Position;
    EntityRef Entity;

    FixedVector2 Position(const SimWorld& world) const;
    FixedVector2 Follow(const SimWorld& world) { return _position = Position(world); } // once a frame

private:
    FixedVector2 _position;

public:
    using State = StateOf<&Target::Type, &Target::Entity, &Target::_position>;
};

} // namespace QvSim

#include "sim/components/Target.h"

#include "sim/world/SimWorld.h"

namespace QvSim
{

Target::Target(const BaseEntity& entity) : Type(TargetType::Entity), Entity(entity.Ref), _position(entity.Position) {}

FixedVector2 Target::Position(const SimWorld& world) const
{
    const BaseEntity* entity = Type == TargetType::Entity ? world.EntityTables.GetBase(Entity) : nullptr;
    return entity ? entity->Position : _position;
}

} // namespace QvSim

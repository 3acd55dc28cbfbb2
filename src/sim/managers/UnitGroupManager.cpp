#include "sim/managers/UnitGroupManager.h"

#include "sim/events/SlugEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

UnitGroupManager::UnitGroupManager(SimWorld& world) : Table(world.EntityTables.Table<UnitGroup>()), _world(world)
{
    Table.Populate();
}

UnitGroup* UnitGroupManager::TrySpawnGroup(SimPlayer& owner)
{
    UnitGroup* group = Table.TryCreateNew();
    if (!group)
        return nullptr;
    group->Configure(owner, _world);
    _world.Events.Add(GroupSpawnedEvent(*group));
    return group;
}

} // namespace QvSim

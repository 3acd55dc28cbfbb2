/*
 * Fires projectiles from a table and marks them for recycling when told to.
 */
#include "sim/managers/ProjectileManager.h"

#include "sim/events/ProjectileEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

ProjectileManager::ProjectileManager(SimWorld& world)
    : Table(world.EntityTables.Table<SimpleProjectile>()), _world(world)
{
    // Takes no function, unlike the managers that listen, because no listener is attached to
    // projectiles here.
    Table.Populate();
}

SimpleProjectile* ProjectileManager::FireProjectile(const SimpleProjectile::Config& config, FixedVector2 start)
{
    SimpleProjectile* projectile = Table.TryCreateNew();
    if (!projectile)
        return nullptr;
    projectile->Configure(config, start, _world);
    _world.Events.Add(ProjectileFiredEvent(*projectile, start));
    return projectile;
}

void ProjectileManager::DestroyProjectile(SimpleProjectile& projectile)
{
    // Adds no event, so the log learns only of the shot from this manager.
    Table.TryMarkForRecycle(projectile.Ref);
}

} // namespace QvSim

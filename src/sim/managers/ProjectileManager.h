/*
 * Fires and retires projectiles; being no listener, this manager hears of a projectile's end only
 * through DestroyProjectile.
 */
#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/SimpleProjectile.h"

namespace QvSim
{

class ProjectileManager
{
public:
    explicit ProjectileManager(SimWorld& world);

    EntityTable<SimpleProjectile>& Table;
    SimpleProjectile* FireProjectile(const SimpleProjectile::Config& config, FixedVector2 start); // none: table full
    void DestroyProjectile(SimpleProjectile& projectile);

private:
    SimWorld& _world;
};

} // namespace QvSim

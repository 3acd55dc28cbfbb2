#include "sim/systems/ProjectileUpdateSystem.h"

#include "sim/effects/Impact.h"
#include "sim/events/ProjectileEvents.h"
#include "sim/kinds/ProjectileDI.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/ProjectileManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void ProjectileUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    const EntityTable<SimpleProjectile>& table = World.Managers.Projectiles->Table;
    for (int i = 0; i < table.Count(); ++i) {
        table[i].UpdateMovement(deltaSeconds, World);
        if (table[i].ArrivedAtTarget)
            Deliver(table[i]);
    }
}

void ProjectileUpdateSystem::Deliver(SimpleProjectile& projectile)
{
    const SimpleProjectile::Config& config = projectile.Configuration();
    const ProjectileDI& payload = *config.Projectile;
    BaseEntity* target = World.EntityTables.GetBase(config.Target.Entity);
    if (payload.EntityImpactEffect && target)
        ApplyImpact(*payload.EntityImpactEffect, *target, config.Source, config.DamageInputValue, World);

    EffectDispenserManager& dispensers = *World.Managers.EffectDispensers;
    if (payload.Dispenser)
        dispensers.SpawnDispenser(*payload.Dispenser, config.TeamNumber, projectile.Position, config.DamageInputValue);
    if (payload.AreaImpactEffect)
        dispensers.ApplyAreaImpact(*payload.AreaImpactEffect, config.TeamNumber, projectile.Position,
                                   config.DamageInputValue);

    World.Events.Add(ProjectileCollidedEvent(projectile, projectile.Position));
    World.Managers.Projectiles->DestroyProjectile(projectile);
}

} // namespace QvSim

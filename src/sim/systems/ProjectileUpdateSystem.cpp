#include "sim/systems/ProjectileUpdateSystem.h"

#include "sim/entities/DefenseTower.h"
#include "sim/entities/Gorvald.h"
#include "sim/entities/UnitAgent.h"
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
    if (payload.EntityImpactEffect && config.Target.Type == TargetType::Entity)
        Hit(projectile, *payload.EntityImpactEffect);

    EffectDispenserManager& dispensers = *World.Managers.EffectDispensers;
    if (payload.Dispenser)
        dispensers.SpawnDispenser(*payload.Dispenser, config.TeamNumber, projectile.Position, config.DamageInputValue);
    if (payload.AreaImpactEffect)
        dispensers.ApplyAreaImpact(*payload.AreaImpactEffect, config.TeamNumber, projectile.Position,
                                   config.DamageInputValue);

    World.Events.Add(ProjectileCollidedEvent(projectile, projectile.Position));
    World.Managers.Projectiles->DestroyProjectile(projectile);
}

// Slugs and defense towers have a defense of their own; everybody else takes the damage as it is.
void ProjectileUpdateSystem::Hit(const SimpleProjectile& projectile, const EntityImpactEffectDI& impact)
{
    const SimpleProjectile::Config& config = projectile.Configuration();
    const EntityRef target = config.Target.Entity;
    const Damage damage = impact.DamageFormula ? impact.DamageFormula->Calculate(config.DamageInputValue) : Damage();

    if (UnitAgent* slug = World.Get<UnitAgent>(target)) {
        if (impact.StatusEffect)
            slug->StatusEffects.Add(config.Source, *impact.StatusEffect, impact.EffectLingerSeconds,
                                    config.DamageInputValue);
        if (!damage.IsZero())
            slug->TakeDamage(damage, World.Get<UnitAgent>(config.Source));
    } else if (damage.IsZero()) {
        return;
    } else if (DefenseTower* tower = World.Get<DefenseTower>(target)) {
        tower->TakeDamage(damage);
    } else if (Gorvald* gorvald = World.Get<Gorvald>(target)) {
        gorvald->TakeDamage(damage);
    } else if (BaseEntity* other = World.EntityTables.GetBase(target)) {
        if (IDestructibleEntity* destructible = other->AsDestructible())
            destructible->Body.ReceiveDamage(damage);
    }
}

} // namespace QvSim

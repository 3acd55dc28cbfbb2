#include "sim/components/ProjectileLauncher.h"

#include "sim/effects/Impact.h"
#include "sim/kinds/ProjectileDI.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/ProjectileManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void ProjectileLauncher::Configure(const ProjectileDI* projectile, BaseEntity& launcher, TeamNumber team,
                                   const RoundedIntDynamicStat& attack, SimWorld& world)
{
    _projectile = projectile;
    _launcher = &launcher;
    _team = team;
    _attack = &attack;
    _world = &world;
}

void ProjectileLauncher::Launch(BaseEntity& target)
{
    if (!_projectile)
        return;
    if (&target == _launcher) {
        ApplyToLauncher();
        return;
    }
    _world->Managers.Projectiles->FireProjectile(
        {
            .Projectile = _projectile,
            .Source = _launcher->Ref,
            .TeamNumber = _team,
            .Target = Target(target),
            .DamageInputValue = _attack->CombinedValue(),
            .Movement = ProjectileMovementConfiguration::ConstantSpeed(_projectile->Speed),
        },
        _launcher->Position);
}

void ProjectileLauncher::ApplyToLauncher()
{
    const int attack = _attack->CombinedValue();
    if (_projectile->EntityImpactEffect)
        ApplyImpact(*_projectile->EntityImpactEffect, *_launcher, _launcher->Ref, attack, *_world);
    EffectDispenserManager& dispensers = *_world->Managers.EffectDispensers;
    if (_projectile->Dispenser)
        dispensers.SpawnDispenser(*_projectile->Dispenser, _team, _launcher->Position, attack);
    if (_projectile->AreaImpactEffect)
        dispensers.ApplyAreaImpact(*_projectile->AreaImpactEffect, _team, _launcher->Position, attack);
}

} // namespace QvSim

#include "sim/components/DefenseTowerAbility.h"

#include "sim/entities/DefenseTower.h"
#include "sim/kinds/DefenseTowerAbilityDI.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void DefenseTowerAbility::Configure(const DefenseTowerAbilityDI* ability, DefenseTower& tower, SimWorld& world)
{
    AbilityDI = ability;
    _tower = &tower;
    _world = &world;
    if (!ability)
        return;
    const TeamNumber team = tower.Owner().GetTeamOwner().TeamNumber;
    const QvSim::Targeting enemySlugs(SubjectFilterFlags::Agents, FactionFilterFlags::Enemies,
                                      ability->TargetConditionals);
    Targeting.Configure(TargetAcquisition::Config(team, enemySlugs), tower, world);
    _launcher.Configure(&ability->Projectile, tower, team, tower.Upgrades.Stats.Attack, world);
    _cooldown = SingleTimer(ability->CooldownSeconds);
}

BaseEntity* DefenseTowerAbility::Update(Fixed deltaSeconds)
{
    if (!AbilityDI)
        return nullptr;
    Targeting.Update(AbilityDI->Range);
    if (!_cooldown.Tick(deltaSeconds))
        return nullptr;
    BaseEntity* target = _world->EntityTables.GetBase(Targeting.TargetEntity);
    if (!target)
        return nullptr;
    _launcher.Launch(*target);
    _cooldown.Reset();
    return target;
}

bool DefenseTowerAbility::InRangeOfTarget() const
{
    return AbilityDI && Targeting.TargetPosition &&
           SquaredDistance(_tower->Position, *Targeting.TargetPosition) <= AbilityDI->Range * AbilityDI->Range;
}

} // namespace QvSim

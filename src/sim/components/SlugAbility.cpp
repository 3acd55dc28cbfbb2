#include "sim/components/SlugAbility.h"

#include "sim/entities/UnitAgent.h"
#include "sim/kinds/SlugAbilityDI.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void SlugAbility::Configure(const SlugAbilityDI& data, UnitAgent& unit, SimWorld& world)
{
    AbilityDI = &data;
    _unit = &unit;
    _world = &world;
    const TeamNumber team = unit.Owner().GetTeamOwner().TeamNumber;
    Targeting.Configure({team, data.Targets, data.ActivelyReacquireTarget}, unit, world);
    _activationTargeting.ClearTarget();
    _needsActivation = data.ActivationTargets.has_value();
    if (_needsActivation)
        _activationTargeting.Configure({team, *data.ActivationTargets}, unit, world);
    _launcher.Configure(data.Projectile ? &*data.Projectile : nullptr, unit, team, unit.Stats.Attack, world);
    _cooldown = SingleTimer(unit.Stats.CooldownSeconds.CombinedValue() * data.CooldownMultiplier);
    Threat = unit.Stats.Attack.CombinedValue();
}

Fixed SlugAbility::FireRange() const
{
    return _unit->Stats.AttackRange.CombinedValue() * AbilityDI->RangeMultiplier;
}

Fixed SlugAbility::AcquireRange() const
{
    return Max(FireRange(), _unit->CollisionRadius + AbilityDI->MinTargetAcquireRange);
}

bool SlugAbility::InFireRangeOfTarget() const
{
    if (!Targeting.TargetPosition)
        return false;
    const Fixed range = FireRange();
    return SquaredDistance(_unit->Position, *Targeting.TargetPosition) - _unit->CollisionRadius -
               Targeting.TargetCollisionRadius() <=
           range * range;
}

Fixed SlugAbility::Update(Fixed deltaSeconds, bool mayUse)
{
    Targeting.Update(AcquireRange());
    if (_needsActivation)
        _activationTargeting.Update(AcquireRange());
    const bool isReady = _cooldown.Tick(deltaSeconds);
    if (!isReady || !mayUse || !HasTarget() || !InFireRangeOfTarget())
        return 0;
    Attack();
    return _unit->Stats.GlobalCooldownSeconds.CombinedValue() * AbilityDI->GlobalCooldownMultiplier;
}

void SlugAbility::Attack()
{
    BaseEntity* target = _world->EntityTables.GetBase(Targeting.TargetEntity);
    if (!target)
        return;
    _launcher.Launch(*target);
    _cooldown.Reset();
    _unit->UsedAbility(*this, target->Position);
}

} // namespace QvSim

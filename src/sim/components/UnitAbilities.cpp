#include "sim/components/UnitAbilities.h"

#include "sim/entities/UnitAgent.h"
#include "sim/kinds/ISimSlugInstanceData.h"

#include <stdexcept>

namespace QvSim
{

void UnitAbilities::Configure(const ISimSlugInstanceData& kind, SimWorld& world)
{
    if (kind.Abilities.size() > MaxAbilities)
        throw std::invalid_argument("A slug can have four abilities: " + kind.ResourceId);
    ForgetEnemy();
    Threat = 0;
    CurrentGlobalCooldown = 0;
    _count = 0;
    for (const SlugAbilityDI& data : kind.Abilities) {
        SlugAbility& ability = _pool[_count++];
        ability.Configure(data, _unit, world);
        Threat += ability.Threat;
    }
}

void UnitAbilities::ForgetEnemy()
{
    EnemyTarget = {};
    EnemyTargetPosition.reset();
    InFireRangeOfEnemyTarget = false;
}

void UnitAbilities::Update(Fixed deltaSeconds)
{
    ForgetEnemy();
    if (CurrentGlobalCooldown > 0)
        CurrentGlobalCooldown = Max(CurrentGlobalCooldown - deltaSeconds, 0);
    for (SlugAbility& ability : std::span(_pool).first(_count)) {
        const Fixed pause = ability.Update(deltaSeconds, CurrentGlobalCooldown == 0);
        if (pause > 0)
            CurrentGlobalCooldown = pause;
        if (!HasEnemyTarget() && ability.HasTarget() && ability.Targeting.IsTargetEnemy()) {
            EnemyTarget = ability.Targeting.TargetEntity;
            EnemyTargetPosition = ability.Targeting.TargetPosition;
            InFireRangeOfEnemyTarget = ability.InFireRangeOfTarget();
        }
    }
}

} // namespace QvSim

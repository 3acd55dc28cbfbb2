#pragma once
#include "sim/stats/DynamicStatBag.h"

namespace QvSim
{

class GorvaldAbilityStats final : public DynamicStatBag
{
public:
    RoundedIntDynamicStat DrivingStatBonus{*this, StatType::Attack};
    FixDynamicStat CooldownSeconds{*this, StatType::Cooldown};
};

} // namespace QvSim

#pragma once
#include "sim/kinds/DynamicStatBag.h"

namespace QvSim
{

class DefenseTowerStats final : public DynamicStatBag
{
public:
    RoundedIntDynamicStat MaxHealth{*this, StatType::MaxHealth};
    RoundedIntDynamicStat Defense{*this, StatType::Defense};
    RoundedIntDynamicStat Attack{*this, StatType::Attack};
    FixDynamicStat AttackRange{*this, StatType::AttackRange};   // these two are shown to players: how far and how
    FixDynamicStat CooldownSeconds{*this, StatType::Cooldown}; // often a tower shoots stands in its ability
};

} // namespace QvSim

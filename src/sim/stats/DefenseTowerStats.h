#pragma once
#include "sim/state/State.h"
#include "sim/stats/DynamicStatBag.h"

namespace QvSim
{

class DefenseTowerStats final : public DynamicStatBag
{
public:
    RoundedIntDynamicStat MaxHealth{*this, StatType::MaxHealth};
    RoundedIntDynamicStat Defense{*this, StatType::Defense};
    RoundedIntDynamicStat Attack{*this, StatType::Attack};

    // For players to read: how far and how often a tower shoots stands in its ability.
    FixDynamicStat AttackRange{*this, StatType::AttackRange};
    FixDynamicStat CooldownSeconds{*this, StatType::Cooldown};

    using State = StateOf<&DefenseTowerStats::MaxHealth, &DefenseTowerStats::Defense, &DefenseTowerStats::Attack>;
};

} // namespace QvSim

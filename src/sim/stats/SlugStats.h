#pragma once
#include "sim/state/State.h"
#include "sim/stats/DynamicStat.h"
#include "sim/stats/DynamicStatBag.h"

namespace QvSim
{

class SlugStats final : public DynamicStatBag
{
public:
    RoundedIntDynamicStat MaxHealth{*this, Data::StatType::MaxHealth};
    RoundedIntDynamicStat Defense{*this, Data::StatType::Defense};
    FixDynamicStat MoveSpeed{*this, Data::StatType::MoveSpeed};
    RoundedIntDynamicStat Attack{*this, Data::StatType::Attack};
    FixDynamicStat AttackRange{*this, Data::StatType::AttackRange};
    FixDynamicStat CooldownSeconds{*this, Data::StatType::Cooldown};
    FixDynamicStat GlobalCooldownSeconds{*this, Data::StatType::GlobalCooldown};
    ResistancesDynamicStat Resistances{*this, Data::StatType::Resistances};

    using State = StateOf<&SlugStats::MaxHealth, &SlugStats::Defense, &SlugStats::MoveSpeed, &SlugStats::Attack,
                          &SlugStats::AttackRange, &SlugStats::CooldownSeconds, &SlugStats::GlobalCooldownSeconds,
                          &SlugStats::Resistances>;
};

} // namespace QvSim

#pragma once
#include "sim/state/State.h"
#include "sim/stats/DynamicStatBag.h"

#include <optional>

namespace QvSim
{

using Data::GorvaldAbilitySlotFlags;

class GorvaldStats final : public DynamicStatBag
{
public:
    RoundedIntDynamicStat MaxHealth{*this, StatType::MaxHealth};
    FixDynamicStat MoveCooldownSeconds{*this, StatType::Cooldown};
    FixDynamicStat MoveDurationSeconds{*this, StatType::MoveSpeed};

    // One of these drives each ability.
    RoundedIntDynamicStat Offense{*this, StatType::Offense};
    RoundedIntDynamicStat Support{*this, StatType::Support};
    RoundedIntDynamicStat Recovery{*this, StatType::Recovery};
    RoundedIntDynamicStat Utility{*this, StatType::Utility};

    // The greatest of the stats that the flags name, or of all four without flags. None when none is above 0.
    const RoundedIntDynamicStat* GetBestStat(GorvaldAbilitySlotFlags flags) const;

    // What drives an ability in a slot. An ability that fits no stat of the slot can't be used: it gets no answer.
    // Where slot or ability name no flags it can be used in any case, though perhaps without a stat.
    struct DrivingStat {
        const RoundedIntDynamicStat* Stat = nullptr;
    };
    std::optional<DrivingStat> TryGetStatForFlags(GorvaldAbilitySlotFlags slot, GorvaldAbilitySlotFlags ability) const;

    using State =
        StateOf<&GorvaldStats::MaxHealth, &GorvaldStats::MoveCooldownSeconds, &GorvaldStats::MoveDurationSeconds,
                &GorvaldStats::Offense, &GorvaldStats::Support, &GorvaldStats::Recovery, &GorvaldStats::Utility>;
};

} // namespace QvSim

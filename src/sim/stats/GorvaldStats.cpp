#include "sim/stats/GorvaldStats.h"

namespace QvSim
{

const RoundedIntDynamicStat* GorvaldStats::GetBestStat(GorvaldAbilitySlotFlags flags) const
{
    constexpr GorvaldAbilitySlotFlags None{};
    const std::pair<const RoundedIntDynamicStat*, GorvaldAbilitySlotFlags> candidates[] = {
        {&Offense, GorvaldAbilitySlotFlags::Offensive},
        {&Support, GorvaldAbilitySlotFlags::Support},
        {&Recovery, GorvaldAbilitySlotFlags::Recovery},
        {&Utility, GorvaldAbilitySlotFlags::Utility},
    };
    const RoundedIntDynamicStat* best = nullptr;
    for (const auto& [stat, flag] : candidates)
        if ((flags == None || (flags & flag) != None) && stat->CombinedValue() > (best ? best->CombinedValue() : 0))
            best = stat;
    return best;
}

std::optional<GorvaldStats::DrivingStat> GorvaldStats::TryGetStatForFlags(GorvaldAbilitySlotFlags slot,
                                                                          GorvaldAbilitySlotFlags ability) const
{
    constexpr GorvaldAbilitySlotFlags None{};
    if (slot == None || ability == None)
        return DrivingStat{GetBestStat(None)};
    if (const RoundedIntDynamicStat* stat = GetBestStat(slot & ability))
        return DrivingStat{stat};
    return std::nullopt;
}

} // namespace QvSim

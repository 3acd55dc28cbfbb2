#pragma once
#include "sim/stats/DynamicStat.h"

#include <array>
#include <cstddef>

namespace QvSim
{

// The stats of one owner, found by their type, so that a change from data finds its stat. A bag names its stats as
// members, which enter themselves: `RoundedIntDynamicStat Attack{*this, StatType::Attack};`
class DynamicStatBag
{
public:
    // Of all stats with their changes: bags that differ have another one. So the hash of a battle need not look at
    // each.
    std::uint64_t Summary = 0;

    template <class Stat>
    const Stat* TryGetStat(StatType type) const // none when the owner has no such stat, or one of another kind
    {
        return dynamic_cast<const Stat*>(Find(type));
    }
    StatModHandle TryAddStatMod(const IStatMod& mod);
    void ResetToDistilled(const DynamicStatBag& source); // every stat of this bag must stand in the source too

protected:
    DynamicStatBag() = default;
    ~DynamicStatBag() = default;
    DynamicStatBag(const DynamicStatBag&) = default;
    DynamicStatBag& operator=(const DynamicStatBag&) = default;

private:
    friend IDynamicStat;
    static constexpr std::size_t StatTypeCount = static_cast<std::size_t>(StatType::MAX) + 1;

    void Enter(const IDynamicStat& stat);
    const IDynamicStat* Find(StatType type) const;
    IDynamicStat* Find(StatType type);

    // How far behind the bag each stat stands, 0 for none: the same in every copy.
    std::array<std::ptrdiff_t, StatTypeCount> _places{};
};

} // namespace QvSim

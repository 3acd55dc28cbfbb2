#include "sim/stats/DynamicStatBag.h"

#include <stdexcept>

namespace QvSim
{

void DynamicStatBag::Enter(const IDynamicStat& stat)
{
    _places[static_cast<std::size_t>(stat.Stat())] =
        reinterpret_cast<const std::byte*>(&stat) - reinterpret_cast<const std::byte*>(this);
}

const IDynamicStat* DynamicStatBag::Find(StatType type) const
{
    const auto index = static_cast<std::size_t>(type);
    if (index >= StatTypeCount || _places[index] == 0)
        return nullptr;
    return reinterpret_cast<const IDynamicStat*>(reinterpret_cast<const std::byte*>(this) + _places[index]);
}
IDynamicStat* DynamicStatBag::Find(StatType type)
{
    return const_cast<IDynamicStat*>(std::as_const(*this).Find(type));
}

StatModHandle DynamicStatBag::TryAddStatMod(const IStatMod& mod)
{
    IDynamicStat* stat = Find(mod.Stat);
    return stat ? stat->TryAddMod(mod) : StatModHandle();
}

void DynamicStatBag::ResetToDistilled(const DynamicStatBag& source)
{
    for (std::size_t i = 0; i < StatTypeCount; ++i) {
        const auto type = static_cast<StatType>(i);
        IDynamicStat* stat = Find(type);
        if (!stat)
            continue;
        const IDynamicStat* other = source.Find(type);
        if (!other)
            throw std::logic_error("A stat was to be taken from a bag that has none of its type.");
        stat->ResetToDistilled(*other);
    }
}

} // namespace QvSim

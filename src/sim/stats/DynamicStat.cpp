#include "sim/stats/DynamicStat.h"

#include "base/Log.h"
#include "sim/stats/DynamicStatBag.h"

#include <cstddef>

namespace QvSim
{

void StatModHandle::Remove()
{
    if (_stat)
        std::exchange(_stat, nullptr)->RemoveMod(_id);
}

IDynamicStat::IDynamicStat(DynamicStatBag& bag, StatType stat) : _stat(stat)
{
    bag.Enter(*this);
    _bag = static_cast<std::int32_t>(reinterpret_cast<std::byte*>(this) - reinterpret_cast<std::byte*>(&bag));
}

void IDynamicStat::PassOn(std::uint64_t summary)
{
    if (_bag == 0)
        return;
    summary *= 2 * static_cast<std::uint64_t>(_stat) + 1; // the same value in another stat is another one
    reinterpret_cast<DynamicStatBag*>(reinterpret_cast<std::byte*>(this) - _bag)->Summary += summary - _summary;
    _summary = summary;
}

StatModHandle FixDynamicStat::TryAddMod(const IStatMod& mod)
{
    return TryAddMod(StatMod<Fixed>{mod.Function, mod.FixValue});
}
Fixed FixDynamicStat::Combine(const Fixed& start, const StatModList<Fixed>& mods) const
{
    return mods.ApplyTo(start);
}

StatModHandle RoundedIntDynamicStat::TryAddMod(const IStatMod& mod)
{
    return TryAddMod(StatMod<Fixed>{mod.Function, mod.FixValue});
}
int RoundedIntDynamicStat::Combine(const int& start, const StatModList<Fixed>& mods) const
{
    return mods.ApplyTo(start).ToInt();
}

StatModHandle ResistancesDynamicStat::TryAddMod(const IStatMod& mod)
{
    if (mod.Function == StatFunctionType::Multiply) {
        Log::Error("Multiply not supported for resistance modifiers!");
        return {};
    }
    return TryAddMod(StatMod<Damage>{mod.Function, mod.DamageValue});
}
DamageMultiplier ResistancesDynamicStat::Combine(const DamageMultiplier& start, const StatModList<Damage>& mods) const
{
    Damage percentages;
    for (const StatMod<Damage>& mod : mods)
        percentages = percentages + mod.Value;
    return start * percentages.ConvertResistanceToDamageMultiplier();
}

} // namespace QvSim

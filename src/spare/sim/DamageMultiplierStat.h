#pragma once
#include "sim/stats/DynamicStat.h"

namespace QvSim
{

// A factor for each kind of damage, each changed by itself.
class DamageMultiplierStat final : public DynamicStat<DamageMultiplier, DamageMultiplier>
{
public:
    using DynamicStat::DynamicStat;
    using DynamicStat::TryAddMod;
    StatModHandle TryAddMod(const IStatMod& mod) override
    {
        return TryAddMod(StatMod<DamageMultiplier>{mod.Function, mod.DamageMultiplierValue});
    }

private:
    DamageMultiplier Combine(const DamageMultiplier& start, const StatModList<DamageMultiplier>& mods) const override
    {
        return mods.ApplyTo(start);
    }
};

} // namespace QvSim

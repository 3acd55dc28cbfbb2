#pragma once
#include "data/Damage.h"

namespace QvSim
{

// Damage that grows with a stat of whoever deals it.
struct StatDrivenDamageFormula {
    Damage BaseDamage;
    DamageMultiplier StatMultiplier;

    StatDrivenDamageFormula() = default;
    StatDrivenDamageFormula(const Damage& baseDamage, const DamageMultiplier& statMultiplier)
        : BaseDamage(baseDamage), StatMultiplier(statMultiplier)
    {
    }
    explicit StatDrivenDamageFormula(const Data::StatDamageData& data);

    Damage Calculate(int stat) const { return BaseDamage + StatMultiplier * Fixed(stat); }
};

} // namespace QvSim

#pragma once
#include "sim/kinds/StatusEffectDI.h"
#include "sim/kinds/Targeting.h"

namespace QvSim
{

// What a hit does to the entity that was aimed at. `ApplyImpact` (effects/Impact.cpp) carries it out.
struct EntityImpactEffectDI {
    std::optional<StatDrivenDamageFormula> DamageFormula;
    std::optional<StatusEffectDI> StatusEffect;
    Fixed EffectLingerSeconds;

    EntityImpactEffectDI(const Data::EntityImpactEffectData& data, int level, const StatusEffectGroup& library);

protected:
    EntityImpactEffectDI() = default;
};

// What a hit does to the slugs around it.
struct AreaImpactEffectDI : EntityImpactEffectDI {
    Fixed Radius;
    Targeting Targets;

    AreaImpactEffectDI(const Data::AreaImpactEffectData& data, int level, const StatusEffectGroup& library);
};

} // namespace QvSim

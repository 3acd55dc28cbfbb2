#include "sim/kinds/ImpactEffectDI.h"

#include "schema/design_generated.h"

namespace QvSim
{
namespace
{
template <class Record>
void Read(EntityImpactEffectDI& impact, const Record& data, int level, const StatusEffectGroup& library)
{
    if (data.Damage())
        impact.DamageFormula.emplace(*data.Damage());
    impact.StatusEffect = StatusEffectDI::TryCreate(data.Effect(), data.EffectId(), level, library);
    impact.EffectLingerSeconds = Fixed(data.EffectLingerSeconds());
}
} // namespace

EntityImpactEffectDI::EntityImpactEffectDI(const Data::EntityImpactEffectData& data, int level,
                                           const StatusEffectGroup& library)
{
    Read(*this, data, level, library);
}

AreaImpactEffectDI::AreaImpactEffectDI(const Data::AreaImpactEffectData& data, int level,
                                       const StatusEffectGroup& library)
    : Radius(data.Radius()), Targets(data.Targets())
{
    Read(*this, data, level, library);
}

} // namespace QvSim

#include "sim/kinds/ProjectileDI.h"

#include "schema/design_generated.h"

namespace QvSim
{

ProjectileDI::ProjectileDI(const Data::ProjectileDeliveryData& data, int level, const StatusEffectGroup& library)
    : ResId(Data::Text(data.ResId())), Speed(data.Speed())
{
    if (data.Dispenser())
        Dispenser = AreaEffectDispenserDI::TryCreate(*data.Dispenser(), level, library);
    if (data.EntityImpact())
        EntityImpactEffect.emplace(*data.EntityImpact(), level, library);
    if (data.AreaImpact())
        AreaImpactEffect.emplace(*data.AreaImpact(), level, library);
}

} // namespace QvSim

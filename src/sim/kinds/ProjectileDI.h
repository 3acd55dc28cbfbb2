#pragma once
#include "sim/kinds/AreaEffectDispenserDI.h"
#include "sim/kinds/ImpactEffectDI.h"

namespace QvSim
{

// What an ability fires: how it flies and what it brings.
struct ProjectileDI {
    std::string ResId;
    Fixed Speed;
    std::optional<AreaEffectDispenserDI> Dispenser;
    std::optional<EntityImpactEffectDI> EntityImpactEffect;
    std::optional<AreaImpactEffectDI> AreaImpactEffect;

    ProjectileDI(const Data::ProjectileDeliveryData& data, int level, const StatusEffectGroup& library);
};

} // namespace QvSim

#include "sim/kinds/AreaEffectDispenserDI.h"

#include "schema/design_generated.h"

namespace QvSim
{

std::optional<AreaEffectDispenserDI> AreaEffectDispenserDI::TryCreate(const Data::EffectDispenserData& data, int level,
                                                                      const StatusEffectGroup& library)
{
    const Data::TargetingData* targets = data.Targets();
    if (!targets)
        throw Data::BadRecord(Data::Text(data.ResId()) + ": an effect dispenser without targets");
    std::optional<StatusEffectDI> effect = StatusEffectDI::TryCreate(data.Effect(), data.EffectId(), level, library);
    if (!effect)
        return std::nullopt;
    return AreaEffectDispenserDI{
        .ResId = Data::Text(data.ResId()),
        .Lifetime = data.Lifetime(),
        .Subjects = targets->Subjects(),
        .Factions = targets->Factions(),
        .DurationSeconds = Fixed(data.DurationSeconds()),
        .EffectLingerSeconds = Fixed(data.EffectLingerSeconds()),
        .Radius = Fixed(data.Radius()),
        .StatusEffect = std::move(*effect),
    };
}

} // namespace QvSim

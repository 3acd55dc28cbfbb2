#pragma once
#include "data/DataGroup.h"
#include "sim/kinds/StatDrivenDamageFormula.h"
#include "sim/stats/StatMod.h"

#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace QvSim
{

using Data::StatusEffectElementCombineType;
using Data::StatusEffectTags;
using StatusEffectGroup = Data::DataGroup<Data::StatusEffectData>;

struct StatModElementDI : IStatMod {
    StatModElementDI(const Data::ElementStatModData& data, int level);
};
struct HealthOverTimeElementDI {
    Fixed RepeatSeconds = 1;
    StatDrivenDamageFormula DamageFormula;
};

// One thing that a status effect does. Of several with the same group id on one holder, `Combine` tells which count.
struct StatusEffectElementDI {
    std::string GroupId; // may be empty: the element always counts
    StatusEffectElementCombineType Combine{};
    std::variant<StatModElementDI, HealthOverTimeElementDI> Effect;
};

struct StatusEffectDI {
    std::string ResId;
    StatusEffectTags Tags{};
    std::vector<StatusEffectElementDI> Elements;

    StatusEffectDI(const Data::StatusEffectData& data, int level);

    // The effect that stands in the record itself, or else the library's effect of that id; none when there is neither.
    static std::optional<StatusEffectDI> TryCreate(const Data::StatusEffectData* own, const flatbuffers::String* id,
                                                   int level, const StatusEffectGroup& library);
};

} // namespace QvSim

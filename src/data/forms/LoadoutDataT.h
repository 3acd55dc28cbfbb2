#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/design_generated.h"

namespace Data
{
struct EquippedSlugDataT {
    using Table = EquippedSlugData;
    std::optional<std::string> ResId;
    std::int32_t SLevel = 0;
    static auto Fields(auto& form) { return std::tie(form.ResId, form.SLevel); }
};

struct LoadoutDataT {
    using Table = LoadoutData;
    std::optional<std::vector<EquippedSlugDataT>> Slugs;
    static auto Fields(auto& form) { return std::tie(form.Slugs); }
};
} // namespace Data

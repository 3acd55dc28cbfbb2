#pragma once
#include "data/forms/ItemInstanceDataT.h"
#include "schema/commands_generated.h"

namespace Data
{
// What a player brings into an online match.
struct MPPlayerLoadoutDataT {
    using Table = MPPlayerLoadoutData;
    std::int32_t PlayerLevel = 0;
    ItemInstanceDataT Gorvald;
    std::vector<ItemInstanceDataT> Slugs;
    std::vector<ItemInstanceDataT> Abilities;
    std::vector<ItemInstanceDataT> Buildings;
    static auto Fields(auto& form)
    {
        return std::tie(form.PlayerLevel, form.Gorvald, form.Slugs, form.Abilities, form.Buildings);
    }
};
} // namespace Data

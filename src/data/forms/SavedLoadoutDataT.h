#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/save_generated.h"

namespace Data
{
// A saved loadout: instance ids by slot, an empty text for an empty slot.
struct SavedLoadoutDataT {
    using Table = SavedLoadoutData;
    std::optional<std::string> GorvaldId;
    std::optional<std::vector<std::string>> GorvaldAbilityIds;
    std::optional<std::vector<std::string>> UnitIds;
    std::optional<std::vector<std::string>> TowerIds;
    static auto Fields(auto& form)
    {
        return std::tie(form.GorvaldId, form.GorvaldAbilityIds, form.UnitIds, form.TowerIds);
    }
};
} // namespace Data

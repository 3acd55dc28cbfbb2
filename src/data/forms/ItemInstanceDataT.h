#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/save_generated.h"

namespace Data
{
struct ItemAffixInstanceDataT {
    using Table = ItemAffixInstanceData;
    std::optional<std::string> AffixId;
    std::optional<std::vector<std::uint8_t>> AttribQLevels; // by the attribute's place in the affix recipe
    static auto Fields(auto& form) { return std::tie(form.AffixId, form.AttribQLevels); }
};

// One item that a player owns.
struct ItemInstanceDataT {
    using Table = ItemInstanceData;
    ItemCategoryType Category = ItemCategoryType::Unit;
    ItemRarityType Rarity = ItemRarityType::Normal;
    std::int32_t Level = 0;
    std::optional<std::string> ResId;
    std::optional<std::string> InstanceId;
    std::optional<std::vector<ItemAffixInstanceDataT>> Affixes;
    std::optional<std::vector<std::string>> ChildrenIds; // of a building its units, of a Gorvald its abilities
    static auto Fields(auto& form)
    {
        return std::tie(form.Category, form.Rarity, form.Level, form.ResId, form.InstanceId, form.Affixes,
                        form.ChildrenIds);
    }
};

// Names an owned item, to remove it.
struct ItemInstanceReferenceDataT {
    using Table = ItemInstanceReferenceData;
    ItemCategoryType Category = ItemCategoryType::Unit;
    std::optional<std::string> InstanceId;
    static auto Fields(auto& form) { return std::tie(form.Category, form.InstanceId); }
};
} // namespace Data

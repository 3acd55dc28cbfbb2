#pragma once
#include "schema/types_generated.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// One attribute that an affix grants, with the range its value is rolled from.
struct ItemAttributeRange {
    Data::ItemAttributeType Attribute{};
    Data::ItemAttributeTarget Target{}; // which items of a loadout it reaches
    std::optional<Data::StatType> Stat;
    std::int32_t MinValue = 0; // at the worst quality: the higher one where less is better
    std::int32_t MaxValue = 0; // at the best
    std::int32_t NumQualityLevels = 10;

    bool operator==(const ItemAttributeRange&) const = default;
};

enum class ItemAffixNamePosition : std::int32_t { None = 0, Prefix = 1, Suffix = 2 };

// An affix that can roll on items.
struct ItemAffixRecipe {
    std::string AffixId;
    Data::ItemCategoryType ItemCategory{};
    Data::ItemRarityType RarityFlags{}; // all the rarities on which it may roll
    ItemAffixNamePosition NameType = ItemAffixNamePosition::None;
    std::int32_t MinItemLevel = 0;
    float ChanceWeight = 0;
    std::vector<ItemAttributeRange> Attributes;

    bool operator==(const ItemAffixRecipe&) const = default;
};

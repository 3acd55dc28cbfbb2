#pragma once
#include "base/Fixed.h"
#include "data/items/ItemAffixRecipe.h"

#include <vector>

// An attribute as an item rolled it.
struct ItemAttributeInstance {
    Data::ItemAttributeType Attribute{};
    std::optional<Data::StatType> Stat;
    Data::ItemAttributeTarget Target{}; // which items of a loadout it changes
    std::int32_t Value = 0;             // per cent or points, as the type says
    std::int32_t QLevel = 1;            // quality, from 1

    Fixed AsPercent() const { return Fixed::Ratio(Value, 100); }

    // The higher the quality, the nearer the value comes to the end of the range.
    static ItemAttributeInstance Roll(const ItemAttributeRange& range, int qualityLevel);

    bool operator==(const ItemAttributeInstance&) const = default;
};

using ItemAttributes = std::vector<ItemAttributeInstance>;

struct ItemAffixInstance {
    std::string AffixId;
    ItemAffixNamePosition NamePosition{};
    ItemAttributes Attributes; // by their place in the affix's recipe

    bool operator==(const ItemAffixInstance&) const = default;
};

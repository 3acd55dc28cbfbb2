#pragma once
#include "schema/types_generated.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// From which item level on an item can drop, and how likely it is among its kind.
struct ItemDropRate {
    std::string ItemId; // of the item's design record
    Data::ItemCategoryType ItemCategory{};
    std::int32_t MinItemLevel = 0;
    float ChanceWeight = 0;

    bool operator==(const ItemDropRate&) const = default;
};

// What can drop, by the kind of item.
class ItemDropTable
{
public:
    void Add(ItemDropRate rate);

    // In the order of the file.
    const std::vector<ItemDropRate>& GetDropTableItemsForCategory(Data::ItemCategoryType category) const;
    // The first rate of that id, or none.
    const ItemDropRate* TryGet(Data::ItemCategoryType category, std::string_view itemId) const;
    // Draws an item that can drop at this level, and is none of the others; or none if nothing can.
    std::optional<std::string> TryGetRandomResId(Data::ItemCategoryType category, int itemLevel,
                                                 const std::vector<std::string>& others = {}) const;

private:
    std::map<Data::ItemCategoryType, std::vector<ItemDropRate>> _rates;
};

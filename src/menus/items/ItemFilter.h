#pragma once
#include "items/instances/ItemInstances.h"

#include <memory>

using ItemList = std::vector<std::shared_ptr<IItemInstance>>;

// Which items a list shows, and in which order.
struct ItemFilter {
    bool HideUnusable = false; // those above the level limit
    bool HideSimilar = false;  // all but the best of each kind
    bool BestFirst = true;     // by level, then by rarity

    ItemList Apply(const ItemList& items, int maxItemLevel) const;
};

#pragma once
#include "items/instances/ItemInstances.h"

#include <functional>
#include <memory>

using ItemList = std::vector<std::shared_ptr<IItemInstance>>;

// Which items a list shows, and in which order.
struct ItemFilter {
    bool HideUnusable = false;
    bool HideSimilar = false; // all but the best usable one of each kind
    bool BestFirst = true;    // by level, then by rarity

    bool operator==(const ItemFilter&) const = default;

    ItemList Apply(const ItemList& items, const std::function<bool(const IItemInstance&)>& isUsable) const;
    ItemList Apply(const ItemList& items, int maxItemLevel) const; // those up to the level are usable
};

#pragma once
#include "items/instances/ItemInstances.h"

#include <string>
#include <vector>

// How an item differs from another one of its kind, in figures that the player sees.
struct ItemComparison {
    std::vector<std::string> Better, Worse; // the names of its stats
    bool HasOtherBonuses = false;           // that change none of them, but the team or what is found

    ItemComparison(const IItemInstance& item, const IItemInstance& other);

    bool IsBetter() const { return !Better.empty() && Worse.empty(); }
    bool IsSame() const { return Better.empty() && Worse.empty() && !HasOtherBonuses; }
};

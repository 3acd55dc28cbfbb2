#pragma once
#include "data/DesignRecords.h"

#include <string>
#include <vector>

namespace QvSim
{

// The abilities that a Gorvald may find, as its level grows.
struct GorvaldAbilityPool {
    struct DropRate {
        std::string AbilityId;
        float ChanceWeight = 0; // for whoever rolls items, outside any battle
    };
    struct DataPoint {
        int MinRequiredLevel = 0;
        std::vector<DropRate> Abilities;
    };
    std::vector<DataPoint> AbilitySetList; // in the record's order

    GorvaldAbilityPool() = default;
    explicit GorvaldAbilityPool(const Data::GorvaldData& data); // throws when two sets have the same level
    const DataPoint* TryGetSet(int minRequiredLevel) const;
};

} // namespace QvSim

#pragma once
#include "sim/stats/StatMod.h"

#include <vector>

namespace QvSim
{

using Data::DefenseTowerUpgradeStatType;

struct DefenseTowerUpgradeElementStatDI {
    DefenseTowerUpgradeStatType Stat{};
    StatFunctionType Function{};
    Fixed FixValue;
};

struct DefenseTowerUpgradeLevelDI {
    int Rank = 0; // from 1
    int Cost = 0;
    std::vector<DefenseTowerUpgradeElementStatDI> Elements;
};

// What a player can build onto a defense tower, level by level. It doesn't depend on the item's level.
struct DefenseTowerUpgradesDI {
    std::vector<DefenseTowerUpgradeLevelDI> Levels;

    DefenseTowerUpgradesDI() = default;
    explicit DefenseTowerUpgradesDI(const Data::DefenseTowerData& data);
};

} // namespace QvSim

#pragma once
#include "sim/stats/StatMod.h"

#include <variant>
#include <vector>

namespace QvSim
{

using Data::UnitUpgradeStatType;

struct SlugUpgradeElementStatDI {
    UnitUpgradeStatType Stat{};
    StatFunctionType Function{};
    Fixed FixValue;
};
struct SlugUpgradeElementTrainTimeDI {
    Fixed TimeMult;
};
struct SlugUpgradeElementTrainAmountDI {
    int TotalTrainAmount = 0;
};
using SlugAgentUpgradeElementDI =
    std::variant<SlugUpgradeElementStatDI, SlugUpgradeElementTrainTimeDI, SlugUpgradeElementTrainAmountDI>;

struct SlugAgentUpgradeLevelDI {
    int Rank = 0; // from 1
    int Cost = 0;
    std::vector<SlugAgentUpgradeElementDI> Elements;
};

// What a player can research for a slug kind, level by level. It doesn't depend on the item's level.
struct SlugAgentUpgradesDI {
    std::vector<SlugAgentUpgradeLevelDI> Levels;

    SlugAgentUpgradesDI() = default;
    explicit SlugAgentUpgradesDI(const Data::UnitAgentData& data);
};

} // namespace QvSim

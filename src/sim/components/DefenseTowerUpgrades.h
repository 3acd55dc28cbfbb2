#pragma once
#include "sim/components/UpgradeProgress.h"
#include "sim/kinds/DefenseTowerUpgradesDI.h"
#include "sim/stats/DefenseTowerStats.h"

namespace QvSim
{

struct ISimBuildingInstanceData;

// The stats of one defense tower, and how far it was upgraded.
class DefenseTowerUpgrades : public UpgradeProgress<DefenseTowerUpgradeLevelDI>
{
public:
    void Configure(const ISimBuildingInstanceData& kind);
    const Level* ApplyNextUpgrade(); // the level that was reached, if there was one left

    DefenseTowerStats Stats;
};

} // namespace QvSim

#pragma once
#include "sim/components/UpgradeProgress.h"
#include "sim/kinds/DefenseTowerUpgradesDI.h"
#include "sim/state/State.h"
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

    using State = StateAfter<UpgradeProgress<DefenseTowerUpgradeLevelDI>, &DefenseTowerUpgrades::Stats>;
};

} // namespace QvSim

#pragma once
#include "data/Record.h"
#include "sim/kinds/DefenseTowerAbilityDI.h"
#include "sim/kinds/DefenseTowerUpgradesDI.h"
#include "sim/kinds/IDataInstance.h"
#include "sim/stats/DefenseTowerStats.h"

namespace QvSim
{

// A kind of defense tower.
struct ISimBuildingInstanceData : IDataInstance {
    Fixed CollisionRadius;
    Fixed TowerBuildTimeSeconds;
    std::string Descrip;
    int BLevel = 1;
    int EnergyCost = 0;

    DefenseTowerStats SelfStats;
    DefenseTowerStats LinkedStats;
    std::vector<std::string> EquippedSlugIds;
    Data::Record<Data::DefenseTowerData> DefenseTowerData;
    DefenseTowerUpgradesDI Upgrades;
    std::vector<DefenseTowerAbilityDI> Abilities; // only the first is used

    const DynamicStatBag& AllLinkedStats() const override { return LinkedStats; }
    BattleItem ToBattleItem() const override { return {ResourceId, BLevel}; }
};

} // namespace QvSim

#pragma once
#include "sim/kinds/IDataInstance.h"
#include "sim/kinds/SlugAbilityDI.h"
#include "sim/kinds/SlugAgentUpgradesDI.h"
#include "sim/stats/SlugStats.h"

namespace QvSim
{

using Data::UnitArchetypeType;

struct ISimSlugInstanceData : IDataInstance {
    UnitArchetypeType Archetype{};
    int SLevel = 1;
    Fixed CollisionRadius;
    Fixed SizeScale = 1;

    int TowerBuildCost = 0;
    Fixed TowerBuildTimeSeconds;
    int TowerMaxHealth = 0;

    int SlugSpawnCost = 0;
    Fixed BuildTime; // seconds to train one batch
    int BuildAmount = 1;
    int MaxTrained = 0;

    SlugStats SelfStats;
    SlugStats LinkedStats;
    std::vector<SlugAbilityDI> Abilities;
    SlugAgentUpgradesDI Upgrades;

    const DynamicStatBag& AllLinkedStats() const override { return LinkedStats; }
    BattleItem ToBattleItem() const override { return {ResourceId, SLevel}; }
};

} // namespace QvSim

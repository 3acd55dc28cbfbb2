#pragma once
#include "sim/kinds/GorvaldAbilityPool.h"
#include "sim/kinds/IDataInstance.h"
#include "sim/stats/GorvaldStats.h"

namespace QvSim
{

struct GorvaldAbilitySlotDI {
    GorvaldAbilitySlotFlags SlotFlags{}; // none: any ability fits
};

struct ISimGorvaldInstanceData : IDataInstance {
    int Level = 1;
    std::string Descrip;
    Fixed CollisionRadius;

    GorvaldStats SelfStats;
    GorvaldStats LinkedStats;
    std::vector<std::string> EquippedAbilityIds;
    std::vector<GorvaldAbilitySlotDI> Slots;
    GorvaldAbilityPool AbilityPool;

    const DynamicStatBag& AllLinkedStats() const override { return LinkedStats; }
    BattleItem ToBattleItem() const override { return {ResourceId, Level}; }
};

} // namespace QvSim

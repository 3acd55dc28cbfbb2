#pragma once
#include "sim/kinds/AbilityActions.h"
#include "sim/kinds/AreaEffectDispenserDI.h"
#include "sim/kinds/IDataInstance.h"
#include "sim/stats/GorvaldAbilityStats.h"

#include <optional>

namespace QvSim
{

using Data::GorvaldAbilitySlotFlags;
using Data::PlacementStyle;

// A kind of Gorvald ability. It may drop a dispenser, do something at once, or both.
struct ISimGorvaldAbilityInstanceData : IDataInstance {
    GorvaldAbilitySlotFlags SlotFlags{};
    int ALevel = 1;
    int EnergyCost = 0;
    PlacementStyle Placement{};
    std::string Descrip;

    std::optional<AreaEffectDispenserDI> AreaEffectDispenser;
    AbilityAction Action;

    std::optional<Fixed> PlacementRadius;
    bool ConfinedToAllowedCastZones = false;
    Fixed AttackRange;

    GorvaldAbilityStats SelfStats;
    GorvaldAbilityStats LinkedStats;

    const DynamicStatBag& AllLinkedStats() const override { return LinkedStats; }
    BattleItem ToBattleItem() const override { return {ResourceId, ALevel}; }
};

} // namespace QvSim

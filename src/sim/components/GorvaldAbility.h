#pragma once
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

// An ability that a player can use in this battle. It has to cool down once before its first use.
struct GorvaldAbility {
    GorvaldAbility(const ISimGorvaldAbilityInstanceData& kind, const RoundedIntDynamicStat* drivingStat)
        : AbilityData(&kind), DrivingStat(drivingStat), Cooldown(kind.LinkedStats.CooldownSeconds.CombinedValue())
    {
    }

    const ISimGorvaldAbilityInstanceData* AbilityData;
    const RoundedIntDynamicStat* DrivingStat; // of the player's Gorvald, or none
    SingleTimer Cooldown;

    bool IsCooledDown() const { return Cooldown.HasElapsed(); }
    int Strength() const { return DrivingStat ? DrivingStat->CombinedValue() : 0; }

    using State = StateOf<&GorvaldAbility::AbilityData, &GorvaldAbility::Cooldown>;
};

} // namespace QvSim

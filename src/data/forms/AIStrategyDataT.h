#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/design_generated.h"

namespace Data
{
// What a computer opponent cares for from a minute of the battle on: relative weights.
struct AIStrategyDataT {
    using Table = AIStrategyData;
    float MinutesUntilStart = 0;
    float EconPriority = 1;
    float UpgradePriority = 1;
    float AttackPriority = 1;
    float AttackTowerPriority = 1;
    float AttackEconPriority = 1;
    float UseGorvaldAbilityPriority = 1;
    float MoveGorvaldPriority = 1;
    static auto Fields(auto& form)
    {
        return std::tie(form.MinutesUntilStart, form.EconPriority, form.UpgradePriority, form.AttackPriority,
                        form.AttackTowerPriority, form.AttackEconPriority, form.UseGorvaldAbilityPriority,
                        form.MoveGorvaldPriority);
    }
};

// Compiled once, in optimised code: whoever packs records anew in a quick build slows down all others that do.
Record<AIStrategyData> ToRecord(const AIStrategyDataT& strategy);
} // namespace Data

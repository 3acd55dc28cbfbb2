#pragma once
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/state/State.h"

namespace QvSim
{

// A player's Gorvald as it lasts through the deaths of its body. Its stats drive the player's abilities.
struct SimGorvald {
    explicit SimGorvald(const ISimGorvaldInstanceData& kind) : Level(kind.Level)
    {
        Stats.ResetToDistilled(kind.LinkedStats);
    }

    int Level;
    GorvaldStats Stats;

    using State = StateOf<&SimGorvald::Level, &SimGorvald::Stats>;
};

} // namespace QvSim

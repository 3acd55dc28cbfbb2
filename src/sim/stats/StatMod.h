#pragma once
#include "data/Damage.h"
#include "schema/types_generated.h"
#include "sim/state/State.h"

namespace QvSim
{

using Data::StatFunctionType;
using Data::StatType;

// A change to a stat as data presents it, whatever the kind of the stat: upgrades, status effects and item attributes
// are such changes. Each kind of stat reads the value it understands.
struct IStatMod {
    StatType Stat{};
    StatFunctionType Function = StatFunctionType::Multiply;
    int IntValue = 0;
    Fixed FixValue;
    Damage DamageValue;
    DamageMultiplier DamageMultiplierValue;
};

// The same change as one stat keeps it.
template <class T>
struct StatMod {
    StatFunctionType Modify{};
    T Value{};

    using State = StateOf<&StatMod::Modify, &StatMod::Value>;
};

} // namespace QvSim

#pragma once
#include "base/Fixed.h"

// What the arena's appearance streams publish after each step of the battle: how long that step was.
struct ArenaDeltaTime {
    Fixed DeltaTimeSeconds;
};

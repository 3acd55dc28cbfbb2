#pragma once
#include "engine/scene/Component.h"

// Gives what is below it on a canvas a sorting order of its own, free of the clip areas above it.
class SubCanvas final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    int SortingOrder = 0;
};

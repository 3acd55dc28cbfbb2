#pragma once
#include "engine/math/Vector2.h"
#include <vector>

enum class PointerButton { Left, Right, Middle };

// The mouse as it is in this frame. Places are pixels from the lower left corner.
struct Mouse {
    bool IsPresent = false;
    Vector2 Position;
    Vector2 Movement; // in this frame
    Vector2 Wheel;    // in this frame: x to the right, y away from the player
    bool Held[3] = {};
    bool WentDown = false; // in this frame: any button

    bool IsHeld(PointerButton button) const { return Held[static_cast<int>(button)]; }
};

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int Pointer; // keeps its number as long as the finger stays
    Vector2 Position;
    Vector2 Movement; // in this frame
    TouchPhase Phase;
};

// The fingers on the screen in the order in which they came. One that went up is told for this frame.
using Touches = std::vector<Touch>;

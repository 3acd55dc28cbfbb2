#pragma once
#include "engine/math/Vector3.h"

// A half line, as from the camera through a point of the screen.
struct Ray {
    Vector3 Origin;
    Vector3 Direction{0, 0, 1}; // of length 1

    constexpr Vector3 At(float distance) const { return Origin + Direction * distance; }
};

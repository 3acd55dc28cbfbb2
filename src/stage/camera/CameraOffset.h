#pragma once
#include "engine/math/Vector3.h"

// Moves the camera from whatever view is shown.
struct CameraOffset {
    Vector3 PositionOffset;
};

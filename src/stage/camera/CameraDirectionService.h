#pragma once
#include "engine/math/Quaternion.h"

// Directions as they are seen through the slanted camera, which never turns.
namespace CameraDirectionService
{
inline constexpr Vector3 DirectionTowardCameraXZ{-0.70710677f, 0, -0.70710677f};

// Into the frame in which z leads away from the viewer: an offset that is given as seen becomes one of the world.
inline Vector3 TransformOffsetToCameraDirectionxZ(const Vector3& offset)
{
    return Quaternion::Euler(0, 45, 0) * offset;
}
} // namespace CameraDirectionService

#pragma once
#include "engine/math/Vector3.h"

#include <algorithm>

// Where a camera is and what it looks at.
struct CameraOrientation {
    Vector3 Position;
    Vector3 ViewDirection{0, 0, 1};
    Vector3 FocalPoint{0, 0, 1};

    static CameraOrientation LookAt(const Vector3& position, const Vector3& focalPoint)
    {
        return {position, Normalized(focalPoint - position), focalPoint};
    }
    CameraOrientation AddOffset(const Vector3& offset) const { return LookAt(Position + offset, FocalPoint + offset); }
    float DistanceTo(const CameraOrientation& other) const { return Distance(Position, other.Position); }
    bool operator==(const CameraOrientation&) const = default;
};

inline CameraOrientation Lerp(const CameraOrientation& a, const CameraOrientation& b, float t)
{
    t = std::clamp(t, 0.0f, 1.0f);
    return CameraOrientation::LookAt(Lerp(a.Position, b.Position, t), Lerp(a.FocalPoint, b.FocalPoint, t));
}

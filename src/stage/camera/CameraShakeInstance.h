#pragma once
#include "engine/math/Vector3.h"

#include <algorithm>

// Something shook the ground. Views publish it, the camera trembles the more the nearer it is.
struct CameraShakeInstance {
    CameraShakeInstance(const Vector3& epicenter, float intensity)
        : CameraShakeInstance(epicenter, intensity, std::max(0.35f * intensity, 0.4f))
    {
    }
    CameraShakeInstance(const Vector3& epicenter, float intensity, float durationSeconds)
        : PosEpicenter(epicenter), Intensity(intensity), Duration(durationSeconds)
    {
    }
    Vector3 PosEpicenter;
    float Intensity;
    float Duration; // seconds
};

#pragma once
#include "engine/math/Matrix4.h"
#include "engine/math/Ray.h"
#include <optional>

// How a camera sees the world at one moment. Screen points are pixels from the lower left corner of the window.
struct CameraView {
    Vector3 Position;
    Vector3 Right{1, 0, 0};
    Vector3 Up{0, 1, 0};
    Vector3 Forward{0, 0, 1};
    Vector2 WindowSize;
    float Focus = 1;  // pixels that one unit covers at a distance of one
    Matrix4 ToPixels; // for DrawList::SetTransform, times the placement of what is drawn

    CameraView() = default;
    CameraView(const Vector3& position, const Quaternion& rotation, float fieldOfView, Vector2 windowSize);

    float Depth(const Vector3& point) const { return Dot(point - Position, Forward); }
    float PixelsPerUnit(float depth) const { return Focus / depth; }

    std::optional<Vector2> WorldToScreen(const Vector3& point) const; // none behind the camera
    Ray ScreenToRay(Vector2 pixels) const;
};

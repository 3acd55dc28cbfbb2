#pragma once
#include "engine/draw/Camera.h"
#include "engine/math/Plane.h"

// The point of the ground that is seen at this place of the screen.
inline Vector3 GroundPoint(const Camera& camera, Vector2 screen)
{
    const Ray ray = camera.ScreenToRay(screen);
    const std::optional<float> distance = Plane::Ground().Hit(ray);
    return distance ? ray.At(*distance) : Vector3{};
}

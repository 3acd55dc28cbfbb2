#pragma once
#include "engine/math/Ray.h"
#include <optional>

struct Plane {
    Vector3 Normal{0, 1, 0}; // of length 1
    float Offset = 0;        // of the plane from the origin, along the normal

    static constexpr Plane Through(const Vector3& point, const Vector3& unitNormal)
    {
        return {unitNormal, Dot(point, unitNormal)};
    }
    static constexpr Plane Ground(float height = 0) { return {{0, 1, 0}, height}; }

    // The distance along the ray at which it meets the plane: always above 0, none when they run side by side.
    std::optional<float> Hit(const Ray& ray) const
    {
        float slope = Dot(ray.Direction, Normal);
        if (std::abs(slope) < 1e-6f)
            return std::nullopt;
        float distance = (Offset - Dot(ray.Origin, Normal)) / slope;
        return distance > 0 ? std::optional(distance) : std::nullopt;
    }
    // Positive on the side to which the normal points.
    constexpr float DistanceTo(const Vector3& point) const { return Dot(point, Normal) - Offset; }
};

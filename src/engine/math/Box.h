#pragma once
#include "engine/math/Ray.h"
#include <optional>

// An upright box in the world.
struct Box {
    Vector3 Lower;
    Vector3 Upper;

    static constexpr Box Around(const Vector3& center, const Vector3& size)
    {
        return {center - size / 2, center + size / 2};
    }

    constexpr Vector3 Center() const { return (Lower + Upper) / 2; }
    constexpr Vector3 Nearest(const Vector3& point) const // a point inside is its own nearest
    {
        return {std::clamp(point.X, Lower.X, Upper.X), std::clamp(point.Y, Lower.Y, Upper.Y),
                std::clamp(point.Z, Lower.Z, Upper.Z)};
    }
    constexpr bool Contains(const Vector3& point) const { return Nearest(point) == point; }

    // The distance at which the ray enters the box; none when it starts inside or passes by.
    std::optional<float> Hit(const Ray& ray) const;
};

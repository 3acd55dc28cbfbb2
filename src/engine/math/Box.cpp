/*
 * Narrows the stretch of the ray between enter and leave by one pair of faces after another; what
 * is left lies inside the box.
 */
#include "engine/math/Box.h"

std::optional<float> Box::Hit(const Ray& ray) const
{
    float enter = 0, leave = INFINITY;
    auto cut = [&](float origin, float direction, float lower, float upper) {
        // Running along these faces, the ray can meet the box only if it starts between them.
        if (std::abs(direction) < 1e-9f)
            return origin >= lower && origin <= upper;
        float a = (lower - origin) / direction, b = (upper - origin) / direction;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
        return enter <= leave;
    };
    bool meets = cut(ray.Origin.X, ray.Direction.X, Lower.X, Upper.X) &&
                 cut(ray.Origin.Y, ray.Direction.Y, Lower.Y, Upper.Y) &&
                 cut(ray.Origin.Z, ray.Direction.Z, Lower.Z, Upper.Z);
    return meets && enter > 0 ? std::optional(enter) : std::nullopt;
}

#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

// What a player has stays at the bounds of its number rather than turn over.
inline std::int32_t BoundedSum(std::int32_t a, std::int32_t b)
{
    using Bounds = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(std::int64_t{a} + b, Bounds::min(), Bounds::max()));
}

#pragma once

#include <cstdint>
#include <cstdlib>

namespace QvSim
{
// The address of a tile: column X, row Z.
struct TileCoord {
    std::int16_t X = 0;
    std::int16_t Z = 0;

    constexpr TileCoord() = default;
    // Keeps the low 16 bits of each.
    constexpr TileCoord(int x, int z) : X(static_cast<std::int16_t>(x)), Z(static_cast<std::int16_t>(z)) {}

    // Tile steps along X and along Z.
    int ApproxDist(TileCoord other) const { return std::abs(other.X - X) + std::abs(other.Z - Z); }

    constexpr bool operator==(const TileCoord&) const = default;
};
} // namespace QvSim

#pragma once

#include "schema/custom_map_generated.h"

#include <cstdint>

namespace QvSim
{
using Data::CustomMap::TileTerrainType;

// Which corners of a tile carry the terrain that it blends into: a bit each for top left (the highest), top right,
// bottom left and bottom right. Top is towards +Z, right towards +X.
enum class TileTransitionShape : std::int32_t {
    None = 0,
    Shape0001,
    Shape0010,
    Shape0011,
    Shape0100,
    Shape0101,
    Shape0110,
    Shape0111,
    Shape1000,
    Shape1001,
    Shape1010,
    Shape1011,
    Shape1100,
    Shape1101,
    Shape1110,
    MaxShapes
};

struct TileTypeDecodeResult {
    TileTerrainType TileType = TileTerrainType::None;
    TileTerrainType TileTransitionTo = TileTerrainType::None;
    TileTransitionShape TransitionShape = TileTransitionShape::None;
};

// A tile in 16 bits, as maps store it: its terrain, and where another one reaches into it.
namespace TileTypeEncoder
{
constexpr std::uint16_t Encode(TileTerrainType main, TileTerrainType transitionTo, TileTransitionShape shape)
{
    return static_cast<std::uint16_t>(static_cast<int>(main) << 8 | static_cast<int>(transitionTo) << 4 |
                                      static_cast<int>(shape));
}

constexpr TileTypeDecodeResult Decode(std::uint16_t tile)
{
    const auto shape = static_cast<TileTransitionShape>(tile & 15);
    return {static_cast<TileTerrainType>(tile >> 8), static_cast<TileTerrainType>(tile >> 4 & 15),
            shape == TileTransitionShape::MaxShapes ? TileTransitionShape::None : shape};
}
} // namespace TileTypeEncoder
} // namespace QvSim

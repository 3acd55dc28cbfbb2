#pragma once
#include "data/maps/TileCoord.h"
#include "engine/math/Vector3.h"

namespace TileHelper
{
constexpr Vector3 CenterOfTile(QvSim::TileCoord coord, float height = 0)
{
    return {float(coord.X) + 0.5f, height, float(coord.Z) + 0.5f};
}
} // namespace TileHelper

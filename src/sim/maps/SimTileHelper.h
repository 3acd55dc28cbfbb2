#pragma once
#include "base/FixedVector2.h"
#include "data/maps/TileCoord.h"

namespace QvSim::SimTileHelper
{

constexpr FixedVector2 CenterOfTile(TileCoord coord)
{
    constexpr Fixed Half = Fixed::FromRaw(32768);
    return {coord.X + Half, coord.Z + Half};
}

// Cut towards zero: just outside the map's low edges still lies in tile 0.
constexpr TileCoord FromPosition(FixedVector2 position)
{
    return TileCoord(position.X.ToInt(), position.Y.ToInt());
}

} // namespace QvSim::SimTileHelper

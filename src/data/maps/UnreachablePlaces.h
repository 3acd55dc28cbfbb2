#pragma once
#include "base/Fixed.h"
#include "data/maps/SerializedMapData.h"

namespace QvSim
{
// Only whole path tiles can be walked on. Beyond the map's edge nothing can.
bool IsWalkable(const QvEd::SerializedMapData& map, int x, int z);

// Within how many tiles of the middle slugs must stand to capture a place.
constexpr Fixed SlotCaptureRadius = 2;
constexpr Fixed GeyserCaptureRadius = Fixed::Ratio(15, 10);

struct UnreachablePlace {
    TileCoord Coord;
    std::string Why; // "a slot that …", for who makes the map
};

// The slots and geysers that nobody can ever take: they lie too far from where slugs walk, or no way leads there from a
// nexus. Those that are locked to their owners need none. A nexus to which no way leads from another is one, too.
std::vector<UnreachablePlace> FindUnreachablePlaces(const QvEd::SerializedMapData& map);
} // namespace QvSim

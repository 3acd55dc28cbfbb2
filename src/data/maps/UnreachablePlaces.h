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
// And from where those who reach least still hit a nexus.
constexpr Fixed NexusReach = Fixed::Ratio(15, 10);

struct UnreachablePlace {
    TileCoord Coord;
    std::string Why; // "a slot that …", for who makes the map
};

// Nexuses, slots, geysers and waypoints that lie too far from where slugs walk, or to which no way leads from a nexus.
// That counts for what has an owner, too: nobody could attack it.
std::vector<UnreachablePlace> FindUnreachablePlaces(const QvEd::SerializedMapData& map);
} // namespace QvSim

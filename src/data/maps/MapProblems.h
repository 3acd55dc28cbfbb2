#pragma once
#include "data/maps/SerializedMapData.h"

#include <optional>
#include <string>
#include <vector>

namespace QvEd
{
// How many of them a battle has room for.
constexpr int MostSlots = 64;
constexpr int MostGeysers = 32;

// Why a map can't be played as it is, in words for the designer.
struct MapProblem {
    std::string What;
    std::optional<QvSim::TileCoord> Where; // none: it concerns the whole map
};
std::vector<MapProblem> FindMapProblems(const SerializedMapData& map);

// Why Gorvalds would stay where they are when they are sent off, in a sentence; empty: they can go everywhere.
std::string FindWantOfGorvaldAreas(const SerializedMapData& map);

// Names that several places have: battles know only the first of them.
std::vector<std::string> FindNamesThatStandTwice(const SerializedMapData& map);
} // namespace QvEd

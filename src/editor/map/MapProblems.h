#pragma once
#include "data/maps/SerializedMapData.h"

#include <optional>

namespace Data
{
struct QvDataLibrary;
}

namespace QvEd
{
// Why a map can't be played as it is, in words for the designer.
struct MapProblem {
    std::string What;
    std::optional<QvSim::TileCoord> Where; // none: it concerns the whole map
};
std::vector<MapProblem> FindMapProblems(const SerializedMapData& map);

// The waypoints by which some opponents find their way, and which this map lacks. It can be played without.
std::string TellMissingWaypoints(const SerializedMapData& map, const Data::QvDataLibrary& library); // none: empty
} // namespace QvEd

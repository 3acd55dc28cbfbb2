#pragma once
#include "data/maps/SerializedMapData.h"

#include <optional>

namespace QvEd
{
// Why a map can't be played as it is, in words for the designer.
struct MapProblem {
    std::string What;
    std::optional<QvSim::TileCoord> Where; // none: it concerns the whole map
};
std::vector<MapProblem> FindMapProblems(const SerializedMapData& map);
} // namespace QvEd

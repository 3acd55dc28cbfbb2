#pragma once
#include "base/FixedVector2.h"
#include "data/maps/SerializedMapData.h"

#include <optional>

namespace Data
{
// Maps as design records. Nobody has settled how such a record orders and encodes its tiles, so none can be read: the
// game and the editor use the JSON document instead.
class CustomMapDataParser
{
public:
    // A point of the record's path network, once it is read.
    struct ParsedPathNode {
        ParsedPathNode(std::int16_t id, FixedVector2 position) : Id(id), Position(position) {}

        std::int16_t Id;
        std::vector<std::int16_t> NeighbourIds;
        Fixed Width;
        FixedVector2 Position;
    };

    std::optional<QvEd::SerializedMapData> TryParse(const CustomMap::CustomMapData& /*data*/) const { return {}; }

    static FixedVector2 TransformTileCenterToMapPos(int x, int z, Fixed tileSize)
    {
        return {Fixed(x) / tileSize + tileSize / 2, Fixed(z) / tileSize + tileSize / 2};
    }
};
} // namespace Data

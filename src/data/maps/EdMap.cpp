#include "data/maps/EdMap.h"

#include "data/maps/SerializedMapData.h"

namespace QvEd
{
SerializedMapData EdMap::Document() const
{
    SerializedMapData document;
    document.version = SerializedMapData::CurrentVersion;
    document.width = Tiles.Width();
    document.depth = Tiles.Depth();
    document.tiles = Tiles.EncodedTiles();
    std::tie(document.nexii, document.slots, document.resourcePatches, document.gorvaldAreas, document.props,
             document.waypoints) = Objects.Records();
    return document;
}

void EdMap::Show(const SerializedMapData& document)
{
    Objects.ClearAll();
    Tiles.Load(document.width, document.depth, document.tiles);
    Objects.Restore({document.nexii, document.slots, document.resourcePatches, document.gorvaldAreas, document.props,
                     document.waypoints});
}
} // namespace QvEd

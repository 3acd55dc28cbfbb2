#include "data/maps/EdMap.h"

#include "data/maps/SerializedMapData.h"

namespace QvEd
{
namespace
{
template <class Record>
void Write(const MapObjectManager& objects, std::vector<Record>& list)
{
    for (const auto& object : objects.Collection<Record>().All())
        list.push_back(object->Data);
}

template <class Record>
void Create(const std::vector<Record>& list, MapObjectManager& objects)
{
    for (const Record& data : list)
        objects.Create(data);
}
} // namespace

std::string SerializeMap(const EdMap& map)
{
    SerializedMapData document;
    document.version = SerializedMapData::CurrentVersion;
    document.width = map.Tiles.Width();
    document.depth = map.Tiles.Depth();
    for (const Tile& tile : map.Tiles.RawTiles())
        document.tiles.push_back(tile.EncodedTile());
    Write(map.Objects, document.nexii);
    Write(map.Objects, document.slots);
    Write(map.Objects, document.resourcePatches);
    Write(map.Objects, document.gorvaldAreas);
    Write(map.Objects, document.props);
    Write(map.Objects, document.waypoints);
    return WriteMapDocument(document);
}

Result<std::unique_ptr<EdMap>> DeserializeMap(std::string_view json)
{
    const Result<SerializedMapData> document = ReadMapDocument(json);
    if (!document)
        return Refusal(document.Why());

    auto map = std::make_unique<EdMap>();
    map->Tiles.SetSize(document->width, document->depth, TileTerrainType::Ground);
    for (std::size_t i = 0; i < document->tiles.size(); ++i)
        map->Tiles.RawTiles()[i].Set(document->tiles[i]);
    Create(document->nexii, map->Objects);
    Create(document->slots, map->Objects);
    Create(document->resourcePatches, map->Objects);
    Create(document->gorvaldAreas, map->Objects);
    Create(document->props, map->Objects);
    Create(document->waypoints, map->Objects);
    return map;
}
} // namespace QvEd

#include "data/maps/SerializedMapData.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"

namespace QvEd
{
namespace
{
template <class... Places>
bool LieOnMap(const SerializedMapData& map, const Places&... places)
{
    const auto isOnMap = [&map](const QvSim::MapObjectDataBase& place) {
        return place.TileX >= 0 && place.TileZ >= 0 && place.TileX < map.width && place.TileZ < map.depth;
    };
    return (std::ranges::all_of(places, isOnMap) && ...);
}
} // namespace

bool IsMapSize(int width, int depth)
{
    constexpr int greatest = SerializedMapData::GreatestSide;
    return width >= 1 && width <= greatest && depth >= 1 && depth <= greatest;
}

Result<SerializedMapData> ReadMapDocument(std::string_view json)
{
    constexpr std::size_t greatestLength = 4 << 20;
    Result<SerializedMapData> map = ReadJson<SerializedMapData>(json, greatestLength);
    if (!map)
        return map;
    if (!IsMapSize(map->width, map->depth))
        return Refusal(Format("A map can't be {0} x {1} tiles.", map->width, map->depth));
    if (map->tiles.empty())
        return Refusal("The map has no tiles.");
    if (std::ssize(map->tiles) > map->width * map->depth)
        return Refusal("The map has more tiles than its size holds.");
    // Props may stand around it.
    if (!LieOnMap(*map, map->nexii, map->slots, map->resourcePatches, map->gorvaldAreas, map->waypoints))
        return Refusal("Something lies beyond the map's edge.");
    if (map->version != SerializedMapData::CurrentVersion)
        Log::Warning(
            Format("Map data is version {0}; current version is {1}", map->version, SerializedMapData::CurrentVersion));
    return map;
}

std::string WriteMapDocument(const SerializedMapData& map)
{
    return WriteJson(map);
}
} // namespace QvEd

#include "data/maps/UnreachablePlaces.h"

#include "data/maps/TileTypeEncoder.h"

#include <tuple>

namespace QvSim
{
namespace
{
// The walkable tiles of a map, and which of them belong together.
class Ground
{
public:
    explicit Ground(const QvEd::SerializedMapData& map) : _map(map)
    {
        _parts.resize(static_cast<std::size_t>(map.width) * static_cast<std::size_t>(map.depth));
        for (int z = 0; z < map.depth; ++z)
            for (int x = 0; x < map.width; ++x)
                if (IsWalkable(map, x, z)) {
                    _tiles.emplace_back(x, z);
                    if (PartOf(_tiles.back()) == 0)
                        Fill(_tiles.back(), ++_count);
                }
    }

    // Where slugs stop that are sent to this tile. Without any ground they stay there.
    TileCoord NearestTo(TileCoord place) const
    {
        const auto rank = [place](TileCoord tile) { return std::tuple(tile.ApproxDist(place), tile.X, tile.Z); };
        return _tiles.empty() ? place : *std::ranges::min_element(_tiles, {}, rank);
    }
    bool AreConnected(TileCoord one, TileCoord other) const { return PartOf(one) == PartOf(other); }

private:
    int& PartOf(TileCoord tile) { return _parts[static_cast<std::size_t>(tile.X + tile.Z * _map.width)]; }
    int PartOf(TileCoord tile) const { return _parts[static_cast<std::size_t>(tile.X + tile.Z * _map.width)]; }

    void Fill(TileCoord first, int part)
    {
        std::vector<TileCoord> reached = {first};
        PartOf(first) = part;
        for (std::size_t next = 0; next < reached.size(); ++next)
            for (int x = reached[next].X - 1, z = reached[next].Z - 1, i = 0; i < 9; ++i) {
                const TileCoord near(x + i % 3, z + i / 3);
                if (!IsWalkable(_map, near.X, near.Z) || PartOf(near) != 0)
                    continue;
                PartOf(near) = part;
                reached.push_back(near);
            }
    }

    const QvEd::SerializedMapData& _map;
    std::vector<TileCoord> _tiles;
    std::vector<int> _parts; // by tile; 0: can't be walked on
    int _count = 0;
};
} // namespace

bool IsWalkable(const QvEd::SerializedMapData& map, int x, int z)
{
    const auto index = static_cast<std::size_t>(x) + static_cast<std::size_t>(z) * static_cast<std::size_t>(map.width);
    if (x < 0 || z < 0 || x >= map.width || z >= map.depth || index >= map.tiles.size())
        return false;
    const TileTypeDecodeResult tile = TileTypeEncoder::Decode(map.tiles[index]);
    return tile.TileType == TileTerrainType::Path && tile.TransitionShape == TileTransitionShape::None;
}

std::vector<UnreachablePlace> FindUnreachablePlaces(const QvEd::SerializedMapData& map)
{
    const Ground ground(map);
    std::vector<UnreachablePlace> found;
    const auto check = [&](const MODCapturable& place, const std::string& name, Fixed radius) {
        if (place.LockedToTeam && place.TeamNumber != 0)
            return;
        const TileCoord stop = ground.NearestTo(place.Coord());
        const int alongX = stop.X - place.TileX, alongZ = stop.Z - place.TileZ;
        const auto isCutOff = [&](const MODNexus& nexus) {
            return !ground.AreConnected(stop, ground.NearestTo(nexus.Coord()));
        };
        if (alongX * alongX + alongZ * alongZ >= radius * radius)
            found.push_back({place.Coord(), name + " that lies too far from the path to be captured"});
        else if (const auto nexus = std::ranges::find_if(map.nexii, isCutOff); nexus != map.nexii.end())
            found.push_back({place.Coord(), name + " to which no path leads from the nexus of team " +
                                                std::to_string(nexus->TeamNumber)});
    };
    for (const MODBuildSlot& slot : map.slots)
        check(slot, "a slot", SlotCaptureRadius);
    for (const MODResourceGeyser& geyser : map.resourcePatches)
        check(geyser, "a geyser", GeyserCaptureRadius);
    return found;
}
} // namespace QvSim

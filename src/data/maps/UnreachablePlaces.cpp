#include "data/maps/UnreachablePlaces.h"

#include "data/maps/TileTypeEncoder.h"

#include <cmath>
#include <optional>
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

    // Where slugs stop that are sent to this tile; none when there is nothing to walk on.
    std::optional<TileCoord> NearestTo(TileCoord place) const
    {
        const auto rank = [place](TileCoord tile) { return std::tuple(tile.ApproxDist(place), tile.X, tile.Z); };
        return _tiles.empty() ? std::nullopt : std::optional(*std::ranges::min_element(_tiles, {}, rank));
    }
    // The number of the part in which that is; 0 when there is none.
    int PartNear(TileCoord place) const
    {
        const std::optional<TileCoord> stop = NearestTo(place);
        return stop ? _parts[IndexOf(*stop)] : 0;
    }

private:
    std::size_t IndexOf(TileCoord tile) const { return static_cast<std::size_t>(tile.X + tile.Z * _map.width); }
    int& PartOf(TileCoord tile) { return _parts[IndexOf(tile)]; }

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

class PlaceCheck
{
public:
    explicit PlaceCheck(const QvEd::SerializedMapData& map) : _map(map), _ground(map)
    {
        for (const MODNexus& nexus : map.nexii)
            _partsOfNexii.push_back(_ground.PartNear(nexus.Coord()));
    }

    void CheckCapture(const MODCapturable& place, const std::string& name, Fixed radius)
    {
        if (place.LockedToTeam && place.TeamNumber != 0)
            return;
        const std::optional<TileCoord> stop = _ground.NearestTo(place.Coord());
        if (stop && std::hypot(stop->X - place.TileX, stop->Z - place.TileZ) < radius.ToDouble())
            CheckWays(place, name);
        else
            Found.push_back({place.Coord(), name + " that lies too far from the path to be captured"});
    }
    void CheckWays(const MapObjectDataBase& place, const std::string& name)
    {
        const int part = _ground.PartNear(place.Coord());
        const auto cutOff = std::ranges::find_if(_partsOfNexii, [part](int of) { return part == 0 || of != part; });
        if (cutOff == _partsOfNexii.end())
            return;
        const MODNexus& nexus = _map.nexii[static_cast<std::size_t>(cutOff - _partsOfNexii.begin())];
        Found.push_back({place.Coord(),
                         name + " to which no path leads from the nexus of team " + std::to_string(nexus.TeamNumber)});
    }

    std::vector<UnreachablePlace> Found;

private:
    const QvEd::SerializedMapData& _map;
    Ground _ground;
    std::vector<int> _partsOfNexii;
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
    PlaceCheck places(map);
    for (const MODBuildSlot& slot : map.slots)
        places.CheckCapture(slot, "a slot", SlotCaptureRadius);
    for (const MODResourceGeyser& geyser : map.resourcePatches)
        places.CheckCapture(geyser, "a geyser", GeyserCaptureRadius);
    if (map.nexii.size() > 1)
        places.CheckWays(map.nexii.back(), "a nexus");
    return std::move(places.Found);
}
} // namespace QvSim

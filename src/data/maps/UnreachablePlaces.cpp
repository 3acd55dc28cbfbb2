#include "data/maps/UnreachablePlaces.h"

#include "base/Text.h"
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

    void Check(const MapObjectDataBase& place, const std::string& name, Fixed radius)
    {
        if (CheckPath(place, name, radius))
            CheckWays(place, name, _partsOfNexii.size());
    }
    void CheckNexii()
    {
        for (std::size_t i = 0; i < _map.nexii.size(); ++i)
            if (CheckPath(_map.nexii[i], "a nexus", NexusReach))
                CheckWays(_map.nexii[i], "a nexus", i);
    }

    std::vector<UnreachablePlace> Found;

private:
    bool CheckPath(const MapObjectDataBase& place, const std::string& name, Fixed radius)
    {
        const std::optional<TileCoord> stop = _ground.NearestTo(place.Coord());
        const bool isNear = stop && std::hypot(stop->X - place.TileX, stop->Z - place.TileZ) < radius.ToDouble();
        if (!isNear)
            Found.push_back({place.Coord(), name + " that lies too far from the path to be reached"});
        return isNear;
    }
    // From the first few nexuses.
    void CheckWays(const MapObjectDataBase& place, const std::string& name, std::size_t nexii)
    {
        const int part = _ground.PartNear(place.Coord());
        for (std::size_t i = 0; i < nexii; ++i)
            if (_partsOfNexii[i] != part) {
                Found.push_back({place.Coord(), Format("{0} to which no path leads from the nexus of team {1}", name,
                                                       _map.nexii[i].TeamNumber)});
                return;
            }
    }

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
    places.CheckNexii();
    for (const MODBuildSlot& slot : map.slots)
        places.Check(slot, "a slot", SlotCaptureRadius);
    for (const MODResourceGeyser& geyser : map.resourcePatches)
        places.Check(geyser, "a geyser", GeyserCaptureRadius);
    for (const MODWaypoint& waypoint : map.waypoints)
        places.Check(waypoint, "a waypoint", SlotCaptureRadius);
    return std::move(places.Found);
}
} // namespace QvSim

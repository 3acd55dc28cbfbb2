#include "data/ContentFolder.h"
#include "data/maps/SerializedMapData.h"
#include "data/maps/Tile.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <queue>

using namespace QvEd;
using QvSim::TileCoord;

namespace
{
constexpr int Unreached = -1;
constexpr int Home = 1;
constexpr int Away = 2;

struct NamedMap {
    std::string Name;
    SerializedMapData Map;
};

std::vector<NamedMap> AllMaps()
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    std::vector<NamedMap> maps;
    for (const std::string& address : content.Locations("JsonMaps"))
        maps.push_back({address, *ReadMapDocument(content.Read(address))});
    return maps;
}

// Steps along plain path tiles from `start` to every tile of the map.
std::vector<int> StepsFrom(const SerializedMapData& map, TileCoord start)
{
    std::vector<int> steps(map.tiles.size(), Unreached);
    const auto visit = [&](int x, int z, int step, std::queue<TileCoord>& next) {
        if (x < 0 || z < 0 || x >= map.width || z >= map.depth)
            return;
        const auto index = static_cast<std::size_t>(x + z * map.width);
        const auto tile = QvSim::TileTypeEncoder::Decode(map.tiles[index]);
        if (steps[index] != Unreached || tile.TileType != TileTerrainType::Path ||
            tile.TransitionShape != TileTransitionShape::None)
            return;
        steps[index] = step;
        next.emplace(x, z);
    };
    std::queue<TileCoord> next;
    visit(start.X, start.Z, 0, next);
    for (; !next.empty(); next.pop()) {
        const auto [x, z] = next.front();
        const int step = steps[static_cast<std::size_t>(x + z * map.width)] + 1;
        visit(x + 1, z, step, next);
        visit(x - 1, z, step, next);
        visit(x, z + 1, step, next);
        visit(x, z - 1, step, next);
    }
    return steps;
}

// To the tile or to one right beside it: many things stand on the shoulder of a path.
int StepsTo(const SerializedMapData& map, const std::vector<int>& steps, TileCoord place)
{
    int least = Unreached;
    for (int z = std::max(place.Z - 1, 0); z <= std::min(place.Z + 1, map.depth - 1); ++z)
        for (int x = std::max(place.X - 1, 0); x <= std::min(place.X + 1, map.width - 1); ++x)
            if (const int step = steps[static_cast<std::size_t>(x + z * map.width)];
                step != Unreached && (least == Unreached || step < least))
                least = step;
    return least;
}

// How far each object is from a team's nexus, nearest first.
template <class Object>
std::vector<int> Distances(const SerializedMapData& map, int team, const std::vector<Object>& objects)
{
    const auto nexus = std::ranges::find(map.nexii, team, &QvSim::MODNexus::TeamNumber);
    const std::vector<int> steps = StepsFrom(map, nexus->Coord());
    std::vector<int> distances;
    for (const Object& object : objects)
        distances.push_back(StepsTo(map, steps, object.Coord()));
    std::ranges::sort(distances);
    return distances;
}
} // namespace

TEST(GameMaps, AreFairAndCanBeWalked)
{
    for (const NamedMap& named : AllMaps()) {
        SCOPED_TRACE(named.Name);
        const SerializedMapData& map = named.Map;
        ASSERT_EQ(map.nexii.size(), 2u);
        const auto isFair = [&](const char* name, const auto& objects) {
            const std::vector<int> distances = Distances(map, Home, objects);
            EXPECT_EQ(std::ranges::count(distances, Unreached), 0) << name << " away from the path";
            EXPECT_EQ(distances, Distances(map, Away, objects))
                << "so many steps lead to the " << name << " from one nexus, and so many from the other: the map's "
                << "halves don't mirror each other";
        };
        isFair("nexuses", map.nexii);
        isFair("slots", map.slots);
        isFair("geysers", map.resourcePatches);
        isFair("Gorvald Areas", map.gorvaldAreas);
        EXPECT_EQ(std::ranges::count(Distances(map, Home, map.waypoints), Unreached), 0);
    }
}

// Neighbours have the same terrain on the corners that they share.
TEST(GameMaps, HaveTilesThatTheTileSetCanDrawWithoutGaps)
{
    for (const NamedMap& named : AllMaps()) {
        const SerializedMapData& map = named.Map;
        const auto tileAt = [&](int x, int z) { return Tile(map.tiles[static_cast<std::size_t>(x + z * map.width)]); };
        const auto corner = [&](int x, int z, CornerLoc loc) { return tileAt(x, z).GetCornerTerrain(loc); };
        for (int z = 0; z < map.depth; ++z)
            for (int x = 0; x < map.width; ++x) {
                SCOPED_TRACE(named.Name + " " + std::to_string(x) + " " + std::to_string(z));
                Tile tile = tileAt(x, z);
                const std::uint16_t stored = tile.EncodedTile();
                EXPECT_TRUE(tile.TryValidate() && tile.EncodedTile() == stored);
                EXPECT_TRUE(x == 0 || corner(x - 1, z, CornerLoc::TopRight) == corner(x, z, CornerLoc::TopLeft));
                EXPECT_TRUE(z == 0 || corner(x, z - 1, CornerLoc::TopLeft) == corner(x, z, CornerLoc::BottomLeft));
            }
    }
}

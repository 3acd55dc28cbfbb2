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

// How far each object is from a team's nexus, nearest first.
template <class Object>
std::vector<int> Distances(const SerializedMapData& map, int team, const std::vector<Object>& objects)
{
    const auto nexus = std::ranges::find(map.nexii, team, &QvSim::MODNexus::TeamNumber);
    const std::vector<int> steps = StepsFrom(map, nexus->Coord());
    std::vector<int> distances;
    for (const Object& object : objects)
        distances.push_back(steps[static_cast<std::size_t>(object.TileX + object.TileZ * map.width)]);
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
        const auto isFair = [&](const auto& objects) {
            const std::vector<int> distances = Distances(map, Home, objects);
            EXPECT_EQ(std::ranges::count(distances, Unreached), 0);
            EXPECT_EQ(distances, Distances(map, Away, objects));
        };
        isFair(map.nexii);
        isFair(map.slots);
        isFair(map.resourcePatches);
        isFair(map.gorvaldAreas);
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

/*
 * Checks how a map document becomes a grid of walking costs, along with the geometry helpers used
 * beside it. Document turns rows of letters into encoded tiles, and MapData derives cost and
 * walkability from them. The other tests cover nexus positions, clamping, the tile of a position,
 * and circles.
 */
#include "data/maps/TileTypeEncoder.h"
#include "sim/maps/Circle.h"
#include "sim/maps/MapData.h"
#include "sim/maps/SimTileHelper.h"
#include "sim/players/TeamNumber.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
// 'p' path, 'g' ground, 'c' cliff, 'b' path that blends into ground.
QvEd::SerializedMapData Document(const std::vector<std::string>& rows)
{
    using enum TileTerrainType;
    // The first row sets the width for all, so rows must be of equal length. A letter other than
    // g, c and b gives plain path.
    QvEd::SerializedMapData document;
    document.width = static_cast<int>(rows[0].size());
    document.depth = static_cast<int>(rows.size());
    for (const std::string& row : rows)
        for (const char tile : row) {
            const TileTerrainType type = tile == 'g' ? Ground : tile == 'c' ? Cliff : Path;
            const auto shape = tile == 'b' ? TileTransitionShape::Shape0011 : TileTransitionShape::None;
            document.tiles.push_back(TileTypeEncoder::Encode(type, tile == 'b' ? Ground : None, shape));
        }
    return document;
}
} // namespace

TEST(MapData, MakesPathTilesDearerForEachBlockedNeighbour)
{
    struct Case {
        const char* Name;
        std::vector<std::string> Rows;
        TileCoord Tile;
        double Cost; // 0: can't be walked on
    };
    // Each blocked tile among the eight neighbours adds an eighth to 1: one cliff gives 1.125,
    // eight ground tiles give 2. Places outside the map add nothing, so the corner stays at 1.
    for (const Case& c : {
             Case{"open", {"ppp", "ppp", "ppp"}, {1, 1}, 1},
             Case{"at the map's edge", {"ppp", "ppp", "ppp"}, {0, 0}, 1},
             Case{"enclosed", {"ggg", "gpg", "ggg"}, {1, 1}, 2},
             Case{"beside a cliff", {"ppp", "ppp", "ppc"}, {1, 1}, 1.125},
             Case{"ground", {"gp"}, {0, 0}, 0},
             Case{"blended path", {"bp"}, {0, 0}, 0},
         }) {
        const QvEd::SerializedMapData document = Document(c.Rows);
        const MapData map(document);
        EXPECT_EQ(map.BaseAStarGridLayer.Cost(map.BaseAStarGridLayer.IndexOf(c.Tile)), Fixed(c.Cost)) << c.Name;
    }
}

TEST(MapData, BlocksTilesThatTheDocumentLacks)
{
    QvEd::SerializedMapData document = Document({"pp", "pp"});
    // The tile now missing is {1, 1}. Unlike a place outside the map it counts as a blocked
    // neighbour, so tile 0 costs 1.125.
    document.tiles.resize(3);
    const MapData map(document);
    EXPECT_FALSE(map.BaseAStarGridLayer.IsWalkableCoord({1, 1}));
    EXPECT_EQ(map.BaseAStarGridLayer.Cost(0), Fixed(1.125));
}

TEST(MapData, KnowsWhereATeamsFirstNexusStands)
{
    QvEd::SerializedMapData document = Document({"pp"});
    // Team 2 has two, of which the first counts; team 1 has none and gets the zero vector. The
    // positions lie outside the 2 by 1 map and are taken as they are.
    document.nexii = {{{3, 4}, 2, {}}, {{5, 6}, 2, {}}};
    const MapData map(document);
    EXPECT_EQ(map.GetNexusPosition(2), SimTileHelper::CenterOfTile({3, 4}));
    EXPECT_EQ(map.GetNexusPosition(1), FixedVector2());
}

// The square of the distance between two corners still has to be a number.
TEST(MapData, BringsPositionsOntoTheLastTile)
{
    const QvEd::SerializedMapData document{.width = 128, .depth = 128};
    const MapData map(document);
    const FixedVector2 corner = map.Clamp({200, 200});
    EXPECT_EQ(SimTileHelper::FromPosition(corner), TileCoord(127, 127));
    // Full sides would give 2 * 128 * 128 = 32768. More than 32000 is asked for, so clamping may
    // take just a little off each side.
    EXPECT_GT(SquaredDistance(map.Clamp({-5, -5}), corner), 32000);
}

TEST(SimTileHelper, CutsPositionsTowardsZero)
{
    struct Case {
        double X, Y;
        TileCoord Tile;
    };
    // -0.5 becomes 0 and not -1, so a position just outside the map shares its tile with one just
    // inside.
    for (const Case& c : {Case{-0.5, 2.75, {0, 2}}, Case{0.5, 2.75, {0, 2}}, Case{2.999, 0, {2, 0}}})
        EXPECT_EQ(SimTileHelper::FromPosition({Fixed(c.X), Fixed(c.Y)}), c.Tile) << c.X << ", " << c.Y;
}

TEST(Circle, ContainsItsEdgeButDoesNotCollideByTouching)
{
    EXPECT_TRUE(Circle({0, 0}, 2).Contains({2, 0}));
    // The radii add up to 2, which is also the distance; to collide, the circles must be nearer
    // than that, as at 1.99.
    EXPECT_FALSE(Circle({0, 0}, 1).CollidesWith({2, 0}, 1));
    EXPECT_TRUE(Circle({0, 0}, 1).CollidesWith({Fixed(1.99), 0}, 1));
}

/*
 * Checks paths from their list of points up to plotted routes. NavPath turns the cells of a Way,
 * or single positions, into points with a distance and a direction, and Sample reads a place
 * between them. UnitNavigation fills such a path with the help of a PathFinder and remembers cells
 * to keep off. Values are compared exactly, so the expected ones are built from the same
 * fixed-point numbers.
 */
#include "sim/pathing/UnitNavigation.h"

#include <gtest/gtest.h>

using namespace QvSim;
using namespace QvSim::Nav;

namespace
{
constexpr Fixed Half = Fixed::Ratio(1, 2);
// The raw value counts 65536ths: 92682 / 65536 is about 1.41422.
constexpr Fixed RootOfTwo = Fixed::FromRaw(92682);

FixedVector2 At(double x, double y)
{
    return {Fixed(x), Fixed(y)};
}

SharedWay WayThrough(std::vector<TileCoord> cells)
{
    // The layer is 3 by 3, so the cells passed in must have coordinates from 0 to 2.
    const GridLayer layer(3, 3, std::vector<Fixed>(9, 1));
    const auto way = std::make_shared<Way>(layer);
    way->Cells = std::move(cells);
    // Has to come after Cells is filled.
    way->Measure(layer);
    return way;
}
} // namespace

TEST(NavPath, FollowsCellsAndLooksHalfwayAroundCorners)
{
    NavPath path;
    // A way leaves out its start cell, so the start position and two cells make three points.
    path.Populate(At(0.5, 0.5), {0, 0}, WayThrough({{1, 0}, {2, 1}}));

    ASSERT_EQ(path.Points().size(), 3u);
    EXPECT_EQ(path.Points()[1].DistAlongPath, 1);
    EXPECT_EQ(path.TotalLength(), 1 + RootOfTwo);
    const FixedVector2 diagonal = Normalized({1, 1});
    EXPECT_EQ(path.Points()[0].Direction, At(1, 0));
    // Between two edges a point looks along the normalized sum of both; the first and the last
    // follow their one edge.
    EXPECT_EQ(path.Points()[1].Direction, Normalized(At(1, 0) + diagonal));
    EXPECT_EQ(path.Points()[2].Direction, diagonal);

    path.Append(WayThrough({{2, 2}, {1, 2}, {0, 2}})); // there one looks more along the way one came
    ASSERT_EQ(path.Points().size(), 6u);
    EXPECT_EQ(path.Points()[2].Direction, diagonal);
    // Appended points take the edge they were reached by plus half of the next, not normalized:
    // (0, 1) + (-1, 0) / 2 here, (-1, 0) + (-1, 0) / 2 in the next line. The point that was last
    // before keeps its direction.
    EXPECT_EQ(path.Points()[3].Direction, At(-0.5, 1));
    EXPECT_EQ(path.Points()[4].Direction, At(-1.5, 0));
    EXPECT_EQ(path.TotalLength(), 4 + RootOfTwo);
    // The fourth point, at x 2.5, lies 2 + RootOfTwo along the path; half a step further is x 2.
    EXPECT_EQ(path.Sample(2 + RootOfTwo + Half).Position, At(2, 2.5));
}

TEST(NavPath, StaysWhereItStartsForASingleStep)
{
    NavPath path;
    // A way of one cell makes no points, and Sample then gives back the start position, even for a
    // distance of 5.
    path.Populate(At(0.5, 0.25), {0, 0}, WayThrough({{1, 0}}));
    EXPECT_TRUE(path.Points().empty());
    EXPECT_EQ(path.TotalLength(), 0);
    EXPECT_EQ(path.Sample(5).Position, At(0.5, 0.25));
}

TEST(NavPath, SamplesPointsExactlyAndBlendsBetweenThem)
{
    NavPath path;
    path.Append(At(0, 0));
    path.Append(At(2, 0));
    path.Append(At(2, 2));
    struct Case {
        double Distance;
        FixedVector2 Position;
        FixedVector2 Direction;
        int PrevIndex;
        Fixed EdgeT;
    };
    // The corner is at 2 and the end at 4, and distances beyond the ends are held there. At the
    // end the last edge stays current with EdgeT 1, so PrevIndex + 1 is still a point. At 3 the
    // directions (1, 0) and (0, 1) are mixed half and half.
    for (const Case& c : {
             Case{-1, At(0, 0), At(1, 0), 0, 0},
             Case{1, At(1, 0), At(1, 0), 0, Half},
             Case{2, At(2, 0), At(1, 0), 1, 0},
             Case{3, At(2, 1), Normalized(At(0.5, 0.5)), 1, Half},
             Case{4, At(2, 2), At(0, 1), 1, 1},
             Case{9, At(2, 2), At(0, 1), 1, 1},
         }) {
        const NavPathSamplePoint sample = path.Sample(Fixed(c.Distance));
        EXPECT_EQ(sample.Position, c.Position) << c.Distance;
        EXPECT_EQ(sample.ForwardDirection, c.Direction) << c.Distance;
        EXPECT_EQ(sample.PrevIndex, c.PrevIndex) << c.Distance;
        EXPECT_EQ(sample.EdgeT, c.EdgeT) << c.Distance;
    }
    // Points are compared, not the edges between them: (1, 0) lies on the path at distance 1, yet
    // the point at 0 is found.
    EXPECT_EQ(path.FindNearestPointOnPath(At(1, 0)).DistAlongPath, 0) << "of two equally near ones, the first";
}

class UnitNavigationTest : public testing::Test
{
protected:
    // Two open halves with a wall between them.
    static std::vector<Fixed> Costs()
    {
        // Column 6 is the wall, and no way leads from x 0 to 5 over to 7 and 8.
        std::vector<Fixed> costs(9 * 5, 1);
        for (std::size_t z = 0; z < 5; ++z)
            costs[z * 9 + 6] = 0;
        return costs;
    }
    std::vector<TileCoord> Cells() const
    {
        std::vector<TileCoord> cells;
        for (const NavPoint& point : _navigation.MainPath().Points())
            cells.push_back(point.Coord);
        return cells;
    }
    // Each of the later members is built from those before it, so this order must stay.
    GridLayer _layer{9, 5, Costs()};
    PathFinder _finder{_layer};
    UnitNavigation _navigation{_layer, _finder};
};

TEST_F(UnitNavigationTest, EndsAtTheWalkableCellNearestToTheDestination)
{
    // The destination is in the wall. Cells 5 and 7 are equally near, and the lower x wins.
    ASSERT_TRUE(_navigation.PlotMainPath(At(0.5, 2.5), At(6.5, 2.5)));
    EXPECT_EQ(_navigation.Destination(), At(5.5, 2.5));
    _navigation.Advance(100);
    EXPECT_TRUE(_navigation.ReachedMainDestination());
}

TEST_F(UnitNavigationTest, HasNoPathWithoutAWay)
{
    ASSERT_TRUE(_navigation.PlotMainPath(At(0.5, 2.5), At(4.5, 2.5)));
    // A plot that fails also drops the path plotted before.
    EXPECT_FALSE(_navigation.PlotMainPath(At(0.5, 2.5), At(8.5, 2.5)));
    EXPECT_FALSE(_navigation.HasPath());
    EXPECT_FALSE(_navigation.PlotMainPath(At(0.5, 2.5), At(8.5, 2.5), At(0.5, 0.5)));
    EXPECT_FALSE(_navigation.HasPath());
}

TEST_F(UnitNavigationTest, KeepsOffTheWayToAWaypointFromThenOn)
{
    // The path leads to the second argument first and then on to the third, here back to the
    // start. Destination still names the second.
    ASSERT_TRUE(_navigation.PlotMainPath(At(0.5, 2.5), At(4.5, 2.5), At(0.5, 2.5)));
    EXPECT_EQ(_navigation.Destination(), At(4.5, 2.5));
    EXPECT_EQ(_navigation.MainPath().EndPoint().Position, At(0.5, 2.5));
    // Out along row 2, whose cells are avoided from then on, so the way back takes row 1.
    EXPECT_EQ(Cells(),
              (std::vector<TileCoord>{{0, 2}, {1, 2}, {2, 2}, {3, 2}, {4, 2}, {3, 1}, {2, 1}, {1, 1}, {0, 2}}));

    ASSERT_TRUE(_navigation.PlotMainPath(At(0.5, 2.5), At(4.5, 2.5)));
    // Row 2 is still avoided, but the way back was not marked, so row 1 serves again.
    EXPECT_EQ(Cells(), (std::vector<TileCoord>{{0, 2}, {1, 1}, {2, 1}, {3, 1}, {4, 2}}));
}

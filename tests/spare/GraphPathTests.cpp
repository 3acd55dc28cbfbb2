/*
 * Finds ways through a small graph of nodes, from single edges up to a navigator that walks the
 * path found. The fixture joins five nodes into a ring and hands one of them to the graph, which
 * reaches the others through their neighbour lists. A search starts and ends at free positions,
 * takes the nearest edge for each and fills a NavPath.
 */
#include "spare/sim/PathNavigator.h"

#include <gtest/gtest.h>

using namespace QvSim::Nav;

namespace
{
FixedVector2 At(double x, double y)
{
    return {Fixed(x), Fixed(y)};
}

void Join(Node& a, Node& b)
{
    a.NeighbourNodes.push_back(&b);
    b.NeighbourNodes.push_back(&a);
}

// A square with a long way round on one side:  c ——— d
//                                             |     |
//                                             a —e— b      (e lies far below)
class GraphPathTest : public testing::Test
{
protected:
    GraphPathTest()
    {
        // The nodes must be joined before SetCompletedGraph, which gathers what can be reached
        // from _a.
        Join(_a, _c);
        Join(_c, _d);
        Join(_d, _b);
        Join(_a, _e);
        Join(_e, _b);
        _graph.SetCompletedGraph(_a);
    }
    Node _a{{0, 0}, 3, {}};
    Node _b{{4, 0}, 3, {}};
    Node _c{{0, 4}, 3, {}};
    Node _d{{4, 4}, 3, {}};
    // From a to b it is 12 over c and d, but about 40 over this node, since each of its edges is a
    // little over 20 long.
    Node _e{{2, -20}, 3, {}};
    GraphPath _graph;
};
} // namespace

// Five nodes with two neighbours each name 10 connections, which pair up into 5 edges.
TEST_F(GraphPathTest, SharesOneEdgeBetweenNodesThatNameEachOther)
{
    EXPECT_EQ(_graph.AllNodes().size(), 5u);
    EXPECT_EQ(_graph.AllEdges().size(), 5u);
    EXPECT_EQ(_graph.AllEdges().front().ToString(), "(0, 0) <-> (0, 4)");
    _graph.SetCompletedGraph(_a);
    EXPECT_EQ(_graph.AllEdges().size(), 5u) << "edges of the old graph are gone";
}

TEST_F(GraphPathTest, TakesTheShorterWay)
{
    NavPath path;
    ASSERT_TRUE(_graph.FindShortestPath(At(-0.5, 2), At(4.5, 1), path));
    std::vector<FixedVector2> positions;
    for (const NavPoint& point : path.Points())
        positions.push_back(point.Position);
    // The path keeps the given start and end, not their nearest points on the edges. Over c and d
    // it is about 9 long, while the way over e would pass 40.
    EXPECT_EQ(positions, (std::vector<FixedVector2>{At(-0.5, 2), At(0, 4), At(4, 4), At(4.5, 1)}));
}

TEST_F(GraphPathTest, ListsTheNodesFromTheEndBackToTheStart)
{
    const auto edgeAt = [this](double x, double y) -> const GraphPath::Edge& {
        return *_graph.FindNearestEdge(At(x, y)).Edge;
    };
    std::vector<const GraphPath::ConnectedNode*> nodes;
    // The list is added to and not cleared: this call gives d and c, the next one d, c and a. The
    // first starts on the edge between a and c, so a is not needed.
    EXPECT_TRUE(_graph.ConstructBackwardsNodeList(edgeAt(0, 2), At(0, 3), edgeAt(4, 2), nodes));
    EXPECT_TRUE(_graph.ConstructBackwardsNodeList(*_graph.FindNearestNode({0, 0}), edgeAt(4, 2), nodes));
    std::vector<FixedVector2> positions;
    for (const auto* node : nodes)
        positions.push_back(node->Position);
    EXPECT_EQ(positions, (std::vector<FixedVector2>{{4, 4}, {0, 4}, {4, 4}, {0, 4}, {0, 0}}));
    EXPECT_EQ(_graph.PositionToNavPoint(At(-1, 3)).Position, At(0, 3));
}

TEST_F(GraphPathTest, GoesStraightAlongOneEdge)
{
    NavPath path;
    // Both positions are nearest to the edge between c and d, so no node comes between start and
    // end.
    ASSERT_TRUE(_graph.FindShortestPath(At(1, 5), At(3, 5), path));
    EXPECT_EQ(path.Points().size(), 2u);
}

TEST_F(GraphPathTest, EndsTheSearchWhenThereIsNoWay)
{
    Node oneWay{{10, 10}, 3, {}};
    Node island{{12, 10}, 3, {}};
    // The goal lies on the edge from oneWay to island. The square is reachable from there, but
    // none of its nodes leads back, so the search has to run out and leave the path empty.
    oneWay.NeighbourNodes = {&island}; // can be left, not entered
    island.NeighbourNodes = {&_a};
    _graph.SetCompletedGraph(oneWay);
    NavPath path;
    EXPECT_FALSE(_graph.FindShortestPath(At(2, 4), At(11, 10), path));
    EXPECT_TRUE(path.Points().empty());
}

TEST_F(GraphPathTest, LeadsANavigatorFromPointToPoint)
{
    PathNavigator navigator(_graph);
    navigator.Update(At(0, 0)); // without a path nothing happens
    ASSERT_TRUE(navigator.PlotPath(At(1, 4), At(4, 1)));
    int points = 0;
    // The three points are the start, the corner d and the end. A distance of 1 does not count as
    // reached, 0.2 does. The ASSERT_EQ stops the test if the navigator moves on too early.
    while (const auto next = navigator.NextDestination()) {
        EXPECT_FALSE(navigator.ReachedEndOfPath());
        navigator.Update(next->Position + At(1, 0)); // too far away to count
        ASSERT_EQ(navigator.NextDestination(), next);
        navigator.Update(next->Position + At(0.2, 0));
        ++points;
    }
    EXPECT_EQ(points, 3);
    EXPECT_TRUE(navigator.ReachedEndOfPath());
}

TEST(NavPathInstance, GoesFromPointToPointUntilNoneIsLeft)
{
    NavPath path;
    for (const int x : {0, 1, 2, 3})
        path.Append({x, 0});
    NavPathInstance walker(path);
    // An index past the end is cut to the last one, 3. Advancing from there fails and leaves no
    // next point.
    walker.ResetToIndex(10);
    EXPECT_EQ(walker.NextNavPointIndex(), 3);
    EXPECT_FALSE(walker.TryAdvance());
    EXPECT_EQ(walker.NextNavPoint(), std::nullopt);
}

#include "spare/sim/GraphPath.h"

#include "sim/maps/SimTileHelper.h"
#include "sim/pathing/NavPath.h"

#include <algorithm>
#include <map>

namespace QvSim::Nav
{

namespace
{
using ConnectedNode = GraphPath::ConnectedNode;
using Edge = GraphPath::Edge;

void Collect(const Node& node, std::vector<const Node*>& found)
{
    if (std::ranges::find(found, &node) != found.end())
        return;
    found.push_back(&node);
    for (const Node* neighbour : node.NeighbourNodes)
        Collect(*neighbour, found);
}

// What a search knows of each node. Nodes are looked up by address, but walked in the order of the graph alone.
struct PathInfo {
    Fixed AccumDist = Fixed::Max();
    const Edge* PreviousEdge = nullptr;
    bool Visited = false;
};
using PathInfos = std::map<const ConnectedNode*, PathInfo>;

void Visit(const ConnectedNode& node, PathInfos& infos)
{
    PathInfo& here = infos[&node];
    here.Visited = true;
    for (const Edge* edge : node.Edges) {
        PathInfo& there = infos[&edge->OtherNode(node)];
        const Fixed distance = here.AccumDist + edge->Length;
        if (!there.Visited && distance < there.AccumDist) {
            there.AccumDist = distance;
            there.PreviousEdge = edge;
        }
    }
}

const ConnectedNode* FindNearestUnvisited(const std::deque<ConnectedNode>& nodes, PathInfos& infos)
{
    const ConnectedNode* nearest = nullptr;
    Fixed distance = Fixed::Max();
    for (const ConnectedNode& node : nodes)
        if (const PathInfo& info = infos[&node]; !info.Visited && info.AccumDist < distance) {
            nearest = &node;
            distance = info.AccumDist;
        }
    return nearest;
}

// Starts at the nodes that have a distance already, and visits the nearest first until it comes to a wanted one. None
// when it never does.
template <class Predicate>
const ConnectedNode* Search(const std::deque<ConnectedNode>& nodes, PathInfos& infos, Predicate isWanted)
{
    const ConnectedNode* node = FindNearestUnvisited(nodes, infos);
    for (; node && !isWanted(*node); node = FindNearestUnvisited(nodes, infos))
        Visit(*node, infos);
    return node;
}

void PopulateBackwardsList(const ConnectedNode* last, PathInfos& infos, std::vector<const ConnectedNode*>& list)
{
    while (last) {
        list.push_back(last);
        const Edge* edge = infos[last].PreviousEdge;
        last = edge ? &edge->OtherNode(*last) : nullptr;
    }
}

bool SearchBackwards(const std::deque<ConnectedNode>& nodes, PathInfos& infos, const Edge& end,
                     std::vector<const ConnectedNode*>& list)
{
    const ConnectedNode* last = Search(nodes, infos, [&end](const auto& node) { return end.ContainsNode(node); });
    PopulateBackwardsList(last, infos, list);
    return last != nullptr;
}
} // namespace

const Edge* ConnectedNode::TryGetEdgeToNode(const ConnectedNode& other) const
{
    const auto edge =
        std::ranges::find_if(Edges, [&](const Edge* candidate) { return candidate->ContainsNode(other); });
    return edge == Edges.end() ? nullptr : *edge;
}

FixedVector2 Edge::CalcNearestPointOnEdge(FixedVector2 position) const
{
    const FixedVector2 way = NodeB->Position - NodeA->Position;
    const Fixed squaredLength = SquaredMagnitude(way);
    const Fixed t = squaredLength == 0 ? -1 : Dot(position - NodeA->Position, way) / squaredLength;
    if (t < 0)
        return NodeA->Position;
    return t > 1 ? NodeB->Position : NodeA->Position + way * t;
}

std::string Edge::ToString() const
{
    const auto text = [](FixedVector2 position) {
        return "(" + position.X.ToString() + ", " + position.Y.ToString() + ")";
    };
    return text(NodeA->Position) + " <-> " + text(NodeB->Position);
}

void GraphPath::SetCompletedGraph(const Node& anyNode)
{
    _nodes.clear();
    _edges.clear();
    std::vector<const Node*> found;
    Collect(anyNode, found);
    std::map<const Node*, ConnectedNode*> built; // only looked up
    for (const Node* node : found)
        built[node] = &_nodes.emplace_back(ConnectedNode{node->Position, node->Width, {}});

    for (const Node* node : found)
        for (const Node* neighbour : node->NeighbourNodes) {
            ConnectedNode& from = *built[node];
            ConnectedNode& to = *built[neighbour];
            const Edge* edge = to.TryGetEdgeToNode(from); // the two share one
            if (!edge)
                edge = &_edges.emplace_back(Edge{&from, &to, Distance(from.Position, to.Position),
                                                 SquaredDistance(from.Position, to.Position)});
            from.Edges.push_back(edge);
        }
}

const ConnectedNode* GraphPath::FindNearestNode(FixedVector2 position) const
{
    const auto nearest = std::ranges::min_element(
        _nodes, {}, [&](const ConnectedNode& node) { return SquaredDistance(node.Position, position); });
    return nearest == _nodes.end() ? nullptr : &*nearest;
}

GraphPath::EdgeQueryResult GraphPath::FindNearestEdge(FixedVector2 position) const
{
    const auto nearest = std::ranges::min_element(
        _edges, {}, [&](const Edge& edge) { return SquaredDistance(edge.CalcNearestPointOnEdge(position), position); });
    if (nearest == _edges.end())
        return {};
    return {&*nearest, nearest->CalcNearestPointOnEdge(position)};
}

NavPoint GraphPath::PositionToNavPoint(FixedVector2 position) const
{
    const auto [edge, nearest] = FindNearestEdge(position);
    if (!edge)
        return {};
    return {SimTileHelper::FromPosition(nearest), nearest, Normalized(edge->NodeB->Position - edge->NodeA->Position),
            0};
}

bool GraphPath::ConstructBackwardsNodeList(const Edge& start, FixedVector2 position, const Edge& end,
                                           std::vector<const ConnectedNode*>& list) const
{
    PathInfos infos;
    for (const ConnectedNode* node : {start.NodeA, start.NodeB})
        infos[node].AccumDist = Distance(node->Position, position);
    return SearchBackwards(_nodes, infos, end, list);
}

bool GraphPath::ConstructBackwardsNodeList(const ConnectedNode& start, const Edge& end,
                                           std::vector<const ConnectedNode*>& list) const
{
    PathInfos infos;
    infos[&start].AccumDist = 0;
    return SearchBackwards(_nodes, infos, end, list);
}

bool GraphPath::FindRoute(FixedVector2 start, FixedVector2 end, std::vector<const ConnectedNode*>& route) const
{
    route.clear();
    const auto [startEdge, startPosition] = FindNearestEdge(start);
    const Edge* endEdge = FindNearestEdge(end).Edge;
    if (!startEdge || startEdge == endEdge)
        return startEdge != nullptr;

    const ConnectedNode* first = startPosition == startEdge->NodeB->Position ? startEdge->NodeB : startEdge->NodeA;
    const ConnectedNode* target = endEdge->NodeB;
    PathInfos infos;
    infos[first].AccumDist = 0;
    if (!Search(_nodes, infos, [target](const ConnectedNode& node) { return &node == target; }))
        return false;

    // Neither of the two edges is walked to its far end and back.
    const ConnectedNode* last = target;
    if (last != first && &infos[last].PreviousEdge->OtherNode(*last) == endEdge->NodeA)
        last = endEdge->NodeA;
    PopulateBackwardsList(last, infos, route);
    std::ranges::reverse(route);
    if (route.size() >= 2 && route[1] == &startEdge->OtherNode(*first))
        route.erase(route.begin());
    return true;
}

bool GraphPath::AppendLeg(FixedVector2 start, FixedVector2 end, NavPath& path) const
{
    std::vector<const ConnectedNode*> route;
    if (!FindRoute(start, end, route))
        return false;
    const auto goTo = [&path](FixedVector2 position) {
        if (path.NumPoints() == 0 || path.EndPoint().Position != position)
            path.Append(position);
    };
    goTo(start);
    for (const ConnectedNode* node : route)
        goTo(node->Position);
    goTo(end);
    return true;
}

bool GraphPath::FindShortestPath(FixedVector2 start, FixedVector2 end, NavPath& path) const
{
    path.Clear();
    return AppendLeg(start, end, path);
}

bool GraphPath::FindShortestPath(FixedVector2 start, FixedVector2 waypoint, FixedVector2 end, NavPath& path) const
{
    path.Clear();
    if (AppendLeg(start, waypoint, path) && AppendLeg(waypoint, end, path))
        return true;
    path.Clear();
    return false;
}

} // namespace QvSim::Nav

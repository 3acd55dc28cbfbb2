#pragma once
#include "base/FixedVector2.h"

#include <deque>
#include <string>
#include <vector>

namespace QvSim::Nav
{

class NavPath;
struct NavPoint;

// A node as one writes it down: it names the nodes that it leads to, which live as long as it does.
struct Node {
    FixedVector2 Position;
    Fixed Width = 3; // of the corridor
    std::vector<const Node*> NeighbourNodes;
};

// A network of corridors, for maps that are described by their ways rather than by tiles.
class GraphPath
{
public:
    struct Edge;
    struct ConnectedNode {
        FixedVector2 Position;
        Fixed Width;
        std::vector<const Edge*> Edges; // in the order of the neighbours that the node names

        const Edge* TryGetEdgeToNode(const ConnectedNode& other) const;
        bool HasEdgeToNode(const ConnectedNode& other) const { return TryGetEdgeToNode(other) != nullptr; }
    };
    struct Edge {
        const ConnectedNode* NodeA = nullptr;
        const ConnectedNode* NodeB = nullptr;
        Fixed Length;
        Fixed SqLength;

        const ConnectedNode& OtherNode(const ConnectedNode& node) const { return &node == NodeA ? *NodeB : *NodeA; }
        bool ContainsNode(const ConnectedNode& node) const { return &node == NodeA || &node == NodeB; }
        Fixed CalcWidthAtPctDist(Fixed t) const { return Lerp(NodeA->Width, NodeB->Width, t); }
        FixedVector2 CalcNearestPointOnEdge(FixedVector2 position) const;
        std::string ToString() const;
    };
    struct EdgeQueryResult {
        const Edge* Edge = nullptr; // none in a graph without edges
        FixedVector2 NearestPositionOnEdge;
    };

    GraphPath() = default;
    GraphPath(const GraphPath&) = delete;

    void SetCompletedGraph(const Node& anyNode); // takes in all nodes that can be reached from this one

    const std::deque<ConnectedNode>& AllNodes() const { return _nodes; }
    const std::deque<Edge>& AllEdges() const { return _edges; }
    const ConnectedNode* FindNearestNode(FixedVector2 position) const; // none in an empty graph
    EdgeQueryResult FindNearestEdge(FixedVector2 position) const;
    NavPoint PositionToNavPoint(FixedVector2 position) const; // where the graph is nearest to it

    // The nodes to pass on the shortest way between the edges nearest to the two positions. Empty when both lie on the
    // same edge. False when there is no way.
    bool FindRoute(FixedVector2 start, FixedVector2 end, std::vector<const ConnectedNode*>& route) const;
    // The nodes from the nearer end of an edge back to where one starts, which is a place on another edge or a node.
    // They go behind what the list holds. False when there is no way.
    bool ConstructBackwardsNodeList(const Edge& start, FixedVector2 position, const Edge& end,
                                    std::vector<const ConnectedNode*>& list) const;
    bool ConstructBackwardsNodeList(const ConnectedNode& start, const Edge& end,
                                    std::vector<const ConnectedNode*>& list) const;
    // Fills the path with such a way, the two positions included. Without a way it stays empty.
    bool FindShortestPath(FixedVector2 start, FixedVector2 end, NavPath& path) const;
    bool FindShortestPath(FixedVector2 start, FixedVector2 waypoint, FixedVector2 end, NavPath& path) const;

private:
    bool AppendLeg(FixedVector2 start, FixedVector2 end, NavPath& path) const;

    std::deque<ConnectedNode> _nodes;
    std::deque<Edge> _edges;
};

} // namespace QvSim::Nav

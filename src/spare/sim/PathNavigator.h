#pragma once
#include "spare/sim/GraphPath.h"
#include "spare/sim/NavPathInstance.h"

namespace QvSim::Nav
{

// Leads something along a way through a graph, from one point to the next.
class PathNavigator
{
public:
    explicit PathNavigator(const GraphPath& graph) : _graph(graph) {}
    PathNavigator(const PathNavigator&) = delete;

    bool PlotPath(FixedVector2 start, FixedVector2 destination);
    bool PlotPath(FixedVector2 start, FixedVector2 waypoint, FixedVector2 destination);
    void ClearPath();
    void Update(FixedVector2 currentPosition); // goes on to the next point when the current one is near

    const NavPath& CurrentPath() const { return _path; }
    std::optional<NavPoint> NextDestination() const { return _walker.NextNavPoint(); } // none at the end
    const NavPoint* UltimateDestination() const { return _path.NumPoints() == 0 ? nullptr : &_path.EndPoint(); }
    bool ReachedEndOfPath() const { return _reachedEndOfPath; }

private:
    const GraphPath& _graph;
    NavPath _path;
    NavPathInstance _walker{_path};
    bool _reachedEndOfPath = false;
};

} // namespace QvSim::Nav

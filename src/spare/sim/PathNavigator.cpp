#include "spare/sim/PathNavigator.h"

namespace QvSim::Nav
{

namespace
{
constexpr Fixed SquaredArrivalDistance = Fixed(0.05);
} // namespace

void PathNavigator::ClearPath()
{
    _path.Clear();
    _walker.Reset();
    _reachedEndOfPath = false;
}

bool PathNavigator::PlotPath(FixedVector2 start, FixedVector2 destination)
{
    ClearPath();
    return _graph.FindShortestPath(start, destination, _path);
}

bool PathNavigator::PlotPath(FixedVector2 start, FixedVector2 waypoint, FixedVector2 destination)
{
    ClearPath();
    return _graph.FindShortestPath(start, waypoint, destination, _path);
}

void PathNavigator::Update(FixedVector2 currentPosition)
{
    const auto next = NextDestination();
    if (next && SquaredDistance(currentPosition, next->Position) < SquaredArrivalDistance)
        _reachedEndOfPath = !_walker.TryAdvance();
}

} // namespace QvSim::Nav

#include "sim/pathing/UnitNavigation.h"

#include "sim/maps/SimTileHelper.h"

namespace QvSim::Nav
{

UnitNavigation::UnitNavigation(const GridLayer& baseLayer, PathFinder& pathFinder)
    : _pathFinder(pathFinder), _grid(baseLayer), _walker(_mainPath)
{
}

bool UnitNavigation::PlotMainPath(FixedVector2 start, FixedVector2 destination)
{
    ClearPath();
    return PlotFirstLeg(start, GetNearestWalkablePosition(destination));
}

bool UnitNavigation::PlotMainPath(FixedVector2 start, FixedVector2 waypoint, FixedVector2 destination)
{
    ClearPath();
    const FixedVector2 stop = GetNearestWalkablePosition(waypoint);
    if (!PlotFirstLeg(start, stop))
        return false;
    _grid.Avoid(_pathCells);
    _pathCells.clear();
    if (_pathFinder.TryFindPath(_grid, stop, GetNearestWalkablePosition(destination), _pathCells))
        _mainPath.Append(_pathCells);
    return true;
}

bool UnitNavigation::PlotFirstLeg(FixedVector2 start, FixedVector2 end)
{
    if (!_pathFinder.TryFindPath(_grid, start, end, _pathCells))
        return false;
    _mainPath.Populate(start, _grid.BaseLayer.PositionToSafeCoord(start), _pathCells);
    _walker.Reset();
    _destination = _mainPath.EndPoint().Position;
    return true;
}

void UnitNavigation::ClearPath()
{
    _mainPath.Clear();
    _pathCells.clear();
}

void UnitNavigation::UpdateMainPathPosition(FixedVector2 position)
{
    _walker.Reset(_mainPath.FindNearestPointOnPath(position).DistAlongPath);
}

FixedVector2 UnitNavigation::GetNearestWalkablePosition(FixedVector2 position) const
{
    return SimTileHelper::CenterOfTile(_grid.BaseLayer.GetNearestWalkableCoord(position));
}

} // namespace QvSim::Nav

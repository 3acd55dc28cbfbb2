#include "sim/pathing/UnitNavigation.h"

#include "sim/maps/SimTileHelper.h"

namespace QvSim::Nav
{

// Two ways across the map fit into the path from the start; only longer ones make it grow.
UnitNavigation::UnitNavigation(const GridLayer& baseLayer, PathFinder& pathFinder)
    : _pathFinder(pathFinder),
      _grid(baseLayer),
      _mainPath(2 * (baseLayer.NumCellsWide + baseLayer.NumCellsDeep)),
      _walker(_mainPath)
{
}

bool UnitNavigation::PlotMainPath(FixedVector2 start, FixedVector2 destination)
{
    return PlotFirstLeg(start, destination).has_value();
}

bool UnitNavigation::PlotMainPath(FixedVector2 start, FixedVector2 waypoint, FixedVector2 destination)
{
    const auto firstLeg = PlotFirstLeg(start, waypoint);
    if (!firstLeg)
        return false;
    _grid.Avoid(*firstLeg);
    const FixedVector2 stop = GetNearestWalkablePosition(waypoint);
    if (const auto cells = _pathFinder.TryFindPath(_grid, stop, GetNearestWalkablePosition(destination)))
        _mainPath.Append(*cells);
    return true;
}

std::optional<std::span<const TileCoord>> UnitNavigation::PlotFirstLeg(FixedVector2 start, FixedVector2 destination)
{
    _mainPath.Clear();
    const auto cells = _pathFinder.TryFindPath(_grid, start, GetNearestWalkablePosition(destination));
    if (cells) {
        _mainPath.Populate(start, _grid.BaseLayer.PositionToSafeCoord(start), *cells);
        _walker.Reset();
        _destination = _mainPath.EndPoint().Position;
    }
    return cells;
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

#include "sim/pathing/PathFinder.h"

#include <algorithm>

namespace QvSim::Nav
{

namespace
{
// The order in which neighbours are looked at: first the straight ones.
constexpr struct {
    int X;
    int Z;
} Neighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
} // namespace

PathFinder::PathFinder(const GridLayer& baseLayer) : _cells(baseLayer.NumCells())
{
    _open.reserve(2 * _cells.size()); // few cells are opened more than twice
    _path.reserve(_cells.size());
}

std::optional<std::span<const TileCoord>> PathFinder::TryFindPath(const GridInstance& grid, FixedVector2 start,
                                                                  FixedVector2 end)
{
    const GridLayer& layer = grid.BaseLayer;
    const int startIndex = layer.IndexOf(layer.PositionToSafeCoord(start));
    const TileCoord endCoord = layer.GetNearestWalkableCoord(end);
    const int endIndex = layer.IndexOf(endCoord);

    Begin();
    Reach(startIndex, startIndex, grid.Cost(startIndex), layer.CoordOf(startIndex).ApproxDist(endCoord));
    while (!_open.empty()) {
        const int index = TakeBest();
        if (index == endIndex) {
            _path.clear();
            for (int cell = endIndex; cell != startIndex; cell = At(cell).Parent)
                _path.push_back(layer.CoordOf(cell));
            std::ranges::reverse(_path);
            return _path;
        }
        if (!At(index).Visited)
            Expand(grid, index, endCoord);
    }
    return std::nullopt;
}

void PathFinder::Begin()
{
    _open.clear();
    _numReached = 0;
    _numCellsExpanded = 0;
    if (++_search == 0) { // once in four billion searches: old marks would look like new ones
        std::ranges::fill(_cells, PathCell());
        _search = 1;
    }
}

void PathFinder::Reach(int index, int parent, Fixed costToHere, int stepsToEnd)
{
    At(index) = {_search, _numReached++, parent, costToHere, costToHere + stepsToEnd, false};
    Open(index);
}

void PathFinder::Expand(const GridInstance& grid, int index, TileCoord end)
{
    At(index).Visited = true;
    ++_numCellsExpanded;

    const GridLayer& layer = grid.BaseLayer;
    const TileCoord coord = layer.CoordOf(index);
    bool isEnclosed = true;
    for (const auto [x, z] : Neighbours) {
        const TileCoord neighbour(coord.X + x, coord.Z + z);
        if (!layer.IsWalkableCoord(neighbour))
            continue;
        isEnclosed = false;
        Step(grid, index, neighbour, end);
    }
    if (isEnclosed) // a start in blocked land: jumps out of it
        Step(grid, index, layer.GetNearestWalkableCoord(index), end);
}

void PathFinder::Step(const GridInstance& grid, int from, TileCoord to, TileCoord end)
{
    const int index = grid.BaseLayer.IndexOf(to);
    PathCell& cell = At(index);
    const bool isReached = cell.Search == _search;
    if (isReached && cell.Visited)
        return;
    const Fixed cost = At(from).CostToHere + grid.Cost(index);
    const int stepsToEnd = to.ApproxDist(end);
    if (!isReached) {
        Reach(index, from, cost, stepsToEnd);
    } else if (cost + stepsToEnd < cell.HeuristicValue) {
        cell.Parent = from;
        cell.CostToHere = cost;
        cell.HeuristicValue = cost + stepsToEnd;
        Open(index); // keeps its order
    }
}

void PathFinder::Open(int index)
{
    const PathCell& cell = At(index);
    const auto value = static_cast<std::uint32_t>(cell.HeuristicValue.Raw()) ^ 0x80000000u; // negative ones first
    _open.push_back({std::uint64_t{value} << 32 | cell.Order, index});
    std::ranges::push_heap(_open, std::ranges::greater(), &OpenCell::Rank);
}

int PathFinder::TakeBest()
{
    std::ranges::pop_heap(_open, std::ranges::greater(), &OpenCell::Rank);
    const int index = _open.back().Index;
    _open.pop_back();
    return index;
}

} // namespace QvSim::Nav

#include "sim/pathing/PathFinder.h"

#include <algorithm>
#include <bit>

namespace QvSim::Nav
{

namespace
{
// The order in which neighbours are looked at: first the straight ones.
constexpr struct {
    int X;
    int Z;
} Neighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
constexpr int CellsUntilJoined = 12; // about as far as a great group spreads
} // namespace

PathFinder::PathFinder(const GridLayer& baseLayer) : _cells(baseLayer.NumCells()), _knownWays(NumKnownWays)
{
    _open.reserve(2 * _cells.size()); // few cells are opened more than twice
    _path.reserve(_cells.size());
    for (int index = 0; index < baseLayer.NumCells(); ++index) {
        const TileCoord coord = baseLayer.CoordOf(index);
        std::uint8_t& neighbours = _walkableNeighbours.emplace_back();
        for (std::size_t i = 0; i < std::size(Neighbours); ++i)
            if (baseLayer.IsWalkableCoord({coord.X + Neighbours[i].X, coord.Z + Neighbours[i].Z}))
                neighbours = static_cast<std::uint8_t>(neighbours | 1u << i);
    }
    for (KnownWay& way : _knownWays)
        way.Cells.reserve(static_cast<std::size_t>(2 * (baseLayer.NumCellsWide + baseLayer.NumCellsDeep)));
}

std::optional<std::span<const TileCoord>> PathFinder::TryFindPath(const GridInstance& grid, FixedVector2 start,
                                                                  FixedVector2 end)
{
    const GridLayer& layer = grid.BaseLayer;
    const int startIndex = layer.IndexOf(layer.PositionToSafeCoord(start));
    const int endIndex = layer.IndexOf(layer.GetNearestWalkableCoord(end));
    _numCellsExpanded = 0;
    if (!layer.IsConnected(startIndex, endIndex))
        return std::nullopt;

    const bool isLarge = layer.NumCells() > CellsOfLargeMap;
    const std::uint64_t avoided = isLarge ? grid.AvoidedWays : grid.AvoidedCells;
    if (const KnownWay* known = TryRecall(startIndex, endIndex, avoided))
        return known->Cells;
    const KnownWay* neighbour = isLarge ? TryFindNeighbour(layer, startIndex, endIndex, avoided) : nullptr;
    if (!neighbour) {
        if (!Search(grid, startIndex, endIndex))
            return std::nullopt;
    } else {
        if (!Search(grid, startIndex, layer.IndexOf(neighbour->Cells[CellsUntilJoined])))
            return std::nullopt;
        _path.insert(_path.end(), neighbour->Cells.begin() + CellsUntilJoined + 1, neighbour->Cells.end());
    }
    return Remember(startIndex, endIndex, avoided);
}

const PathFinder::KnownWay* PathFinder::TryRecall(int start, int end, std::uint64_t avoided) const
{
    for (const KnownWay& way : _knownWays)
        if (way.Start == start && way.End == end && way.Avoided == avoided)
            return &way;
    return nullptr;
}

const PathFinder::KnownWay* PathFinder::TryFindNeighbour(const GridLayer& layer, int start, int end,
                                                         std::uint64_t avoided) const
{
    for (const KnownWay& way : _knownWays)
        if (way.End == end && way.Avoided == avoided && way.Cells.size() > 2 * CellsUntilJoined &&
            layer.CoordOf(way.Start).ApproxDist(layer.CoordOf(start)) < CellsUntilJoined)
            return &way;
    return nullptr;
}

std::span<const TileCoord> PathFinder::Remember(int start, int end, std::uint64_t avoided)
{
    KnownWay& way = _knownWays[_nextKnownWay];
    _nextKnownWay = (_nextKnownWay + 1) % NumKnownWays;
    way.Start = start;
    way.End = end;
    way.Avoided = avoided;
    way.Cells.assign(_path.begin(), _path.end());
    return way.Cells;
}

void PathFinder::Forget()
{
    for (KnownWay& way : _knownWays)
        way.Start = way.End = -1;
}

bool PathFinder::Search(const GridInstance& grid, int startIndex, int endIndex)
{
    const GridLayer& layer = grid.BaseLayer;
    const TileCoord endCoord = layer.CoordOf(endIndex);
    Begin();
    Reach(startIndex, startIndex, grid.Cost(startIndex), layer.CoordOf(startIndex).ApproxDist(endCoord));
    while (!_open.empty()) {
        const int index = TakeBest();
        if (index == endIndex) {
            _path.clear();
            for (int cell = endIndex; cell != startIndex; cell = At(cell).Parent)
                _path.push_back(layer.CoordOf(cell));
            std::ranges::reverse(_path);
            return true;
        }
        if (!At(index).Visited)
            Expand(grid, index, endCoord);
    }
    return false;
}

void PathFinder::Begin()
{
    _open.clear();
    _numReached = 0;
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
    for (unsigned left = _walkableNeighbours[static_cast<std::size_t>(index)]; left != 0; left &= left - 1) {
        const auto [x, z] = Neighbours[std::countr_zero(left)];
        Step(grid, index, index + x + z * layer.NumCellsWide, TileCoord(coord.X + x, coord.Z + z).ApproxDist(end));
    }
    if (_walkableNeighbours[static_cast<std::size_t>(index)] == 0) { // a start in blocked land: jumps out of it
        const TileCoord nearest = layer.GetNearestWalkableCoord(index);
        Step(grid, index, layer.IndexOf(nearest), nearest.ApproxDist(end));
    }
}

void PathFinder::Step(const GridInstance& grid, int from, int to, int stepsToEnd)
{
    PathCell& cell = At(to);
    const bool isReached = cell.Search == _search;
    if (isReached && cell.Visited)
        return;
    const Fixed cost = At(from).CostToHere + grid.Cost(to);
    if (!isReached) {
        Reach(to, from, cost, stepsToEnd);
    } else if (cost + stepsToEnd < cell.HeuristicValue) {
        cell.Parent = from;
        cell.CostToHere = cost;
        cell.HeuristicValue = cost + stepsToEnd;
        Open(to); // keeps its order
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

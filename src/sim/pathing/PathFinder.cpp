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
constexpr Fixed Visited = Fixed::FromRaw(INT32_MIN); // no way there is cheaper
constexpr int CellsUntilJoined = 12;                 // about as far as a great group spreads
} // namespace

PathFinder::PathFinder(const GridLayer& baseLayer)
    : _layer(baseLayer), _cells(baseLayer.NumCells()), _goals(baseLayer.NumCells())
{
    _open.Reserve(2 * _cells.size()); // few cells are opened more than twice
    for (int index = 0; index < baseLayer.NumCells(); ++index) {
        const TileCoord coord = baseLayer.CoordOf(index);
        std::uint8_t& neighbours = _walkableNeighbours.emplace_back();
        for (std::size_t i = 0; i < std::size(Neighbours); ++i)
            if (baseLayer.IsWalkableCoord({coord.X + Neighbours[i].X, coord.Z + Neighbours[i].Z}))
                neighbours = static_cast<std::uint8_t>(neighbours | 1u << i);
    }
    MakeWays(NumKnownWays + 1);
}

void PathFinder::MakeWays(int count)
{
    for (int i = 0; i < count; ++i)
        _ways.push_back(std::make_shared<Way>(_layer));
}

SharedWay PathFinder::TryFindPath(const GridInstance& grid, FixedVector2 start, FixedVector2 end)
{
    const int startIndex = _layer.IndexOf(_layer.PositionToSafeCoord(start));
    const TileCoord endCoord = _layer.GetNearestWalkableCoord(end);
    const int endIndex = _layer.IndexOf(endCoord);
    _numCellsExpanded = 0;
    if (!_layer.IsConnected(startIndex, endIndex))
        return nullptr;

    const bool isLarge = _layer.NumCells() > CellsOfLargeMap;
    const std::uint64_t avoided = isLarge ? grid.AvoidedWays : grid.AvoidedCells();
    if (SharedWay known = TryRecall(startIndex, endIndex, avoided))
        return known;

    std::span<const TileCoord> goals(&endCoord, 1);
    if (const Way* neighbour = isLarge ? TryFindNeighbour(startIndex, endIndex, avoided) : nullptr)
        goals = std::span(neighbour->Cells).subspan(CellsUntilJoined);
    const std::size_t reached = Search(grid, startIndex, goals);
    if (reached == goals.size())
        return nullptr;

    const std::shared_ptr<Way> way = TakeUnusedWay();
    way->Cells.clear();
    for (int cell = _layer.IndexOf(goals[reached]); cell != startIndex; cell = At(cell).Parent)
        way->Cells.push_back(_layer.CoordOf(cell));
    std::ranges::reverse(way->Cells);
    way->Cells.insert(way->Cells.end(), goals.begin() + reached + 1, goals.end());
    way->Measure(_layer);

    _knownWays[_nextKnownWay] = {startIndex, endIndex, avoided, way};
    _nextKnownWay = (_nextKnownWay + 1) % NumKnownWays;
    return way;
}

SharedWay PathFinder::TryRecall(int start, int end, std::uint64_t avoided) const
{
    for (const KnownWay& known : _knownWays)
        if (known.Start == start && known.End == end && known.Avoided == avoided)
            return known.Way;
    return nullptr;
}

const Way* PathFinder::TryFindNeighbour(int start, int end, std::uint64_t avoided) const
{
    for (const KnownWay& known : _knownWays)
        if (known.End == end && known.Avoided == avoided && known.Way->Cells.size() > 2 * CellsUntilJoined &&
            _layer.CoordOf(known.Start).ApproxDist(_layer.CoordOf(start)) < CellsUntilJoined)
            return known.Way.get();
    return nullptr;
}

std::shared_ptr<Way> PathFinder::TakeUnusedWay()
{
    for (std::size_t tried = 0; tried < _ways.size(); ++tried) {
        _nextWay = (_nextWay + 1) % _ways.size();
        if (_ways[_nextWay].use_count() == 1)
            return _ways[_nextWay];
    }
    MakeWays(1);
    return _ways.back();
}

void PathFinder::PopulateWalkableNeighbours(TileCoord coord, std::vector<TileCoord>& neighbours) const
{
    neighbours.clear();
    for (const auto [x, z] : Neighbours)
        if (const TileCoord neighbour(coord.X + x, coord.Z + z); _layer.IsWalkableCoord(neighbour))
            neighbours.push_back(neighbour);
}

void PathFinder::Forget()
{
    _knownWays.fill({});
}

std::size_t PathFinder::Search(const GridInstance& grid, int start, std::span<const TileCoord> goals)
{
    for (const OpenList::Entry& entry : _open.AllEntries()) // of the last search
        At(entry.Cell) = {};
    _open.Clear();
    _goals.Clear();
    for (const TileCoord goal : goals)
        _goals.Add(_layer.IndexOf(goal));

    Open(start, start, grid.Cost(start) + _layer.CoordOf(start).ApproxDist(goals[0]));
    while (!_open.IsEmpty()) {
        const OpenList::Entry best = _open.TakeBest();
        if (_goals.Contains(best.Cell))
            return std::ranges::find(goals, _layer.CoordOf(best.Cell)) - goals.begin();
        if (best.Value == At(best.Cell).Value) // otherwise a cheaper way there was found, and taken already
            Expand(grid, best.Cell, goals[0]);
    }
    return goals.size();
}

void PathFinder::Open(int index, int parent, Fixed value)
{
    PathCell& cell = At(index);
    cell.Value = value;
    cell.Parent = parent;
    const auto numEntries = static_cast<std::uint32_t>(_open.AllEntries().size());
    cell.Order = std::min(cell.Order, numEntries); // keeps the one it has
    _open.Add(value, cell.Order, index);
}

void PathFinder::Expand(const GridInstance& grid, int index, TileCoord end)
{
    const TileCoord coord = _layer.CoordOf(index);
    const Fixed costToHere = At(index).Value - coord.ApproxDist(end);
    At(index).Value = Visited;
    ++_numCellsExpanded;

    const auto step = [&](int to, int stepsToEnd) {
        if (At(to).Value == Visited)
            return;
        const Fixed value = costToHere + grid.Cost(to) + stepsToEnd;
        if (value < At(to).Value)
            Open(to, index, value);
    };
    const std::uint8_t neighbours = _walkableNeighbours[index];
#pragma GCC unroll 8 // a fifth faster
    for (std::size_t i = 0; i < std::size(Neighbours); ++i)
        if (neighbours >> i & 1) {
            const auto [x, z] = Neighbours[i];
            step(index + x + z * _layer.NumCellsWide, std::abs(coord.X + x - end.X) + std::abs(coord.Z + z - end.Z));
        }
    if (neighbours == 0) { // a start in blocked land: jumps out of it
        const TileCoord nearest = _layer.GetNearestWalkableCoord(index);
        step(_layer.IndexOf(nearest), nearest.ApproxDist(end));
    }
}

} // namespace QvSim::Nav

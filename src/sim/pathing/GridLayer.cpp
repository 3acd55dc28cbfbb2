#include "sim/pathing/GridLayer.h"

#include <algorithm>
#include <utility>

namespace QvSim::Nav
{

GridLayer::GridLayer(int cellsWide, int cellsDeep, std::vector<Fixed> costs)
    : NumCellsWide(cellsWide), NumCellsDeep(cellsDeep), _costs(std::move(costs))
{
    FindNearestWalkableCoords();
    FindLands();
}

TileCoord GridLayer::PositionToSafeCoord(FixedVector2 position) const
{
    return TileCoord(std::min(std::max(position.X.ToInt(), 0), NumCellsWide - 1),
                     std::min(std::max(position.Y.ToInt(), 0), NumCellsDeep - 1));
}

TileCoord GridLayer::GetNearestWalkableCoord(FixedVector2 position) const
{
    return GetNearestWalkableCoord(IndexOf(PositionToSafeCoord(position)));
}

// Spreads out from all walkable cells at once, a step at a time. Whatever is nearest to a cell is nearest to one of its
// neighbours too, so the best of the neighbours that were reached a step earlier is the best of all.
void GridLayer::FindNearestWalkableCoords()
{
    constexpr int NotReached = -1;
    std::vector<int> steps(_costs.size(), NotReached);
    _nearestWalkable.resize(_costs.size());

    std::vector<int> reached;
    for (int index = 0; index < NumCells(); ++index)
        if (Cost(index) > 0) {
            steps[index] = 0;
            _nearestWalkable[index] = CoordOf(index);
            reached.push_back(index);
        }

    for (std::size_t next = 0; next < reached.size(); ++next) {
        const int from = reached[next];
        const TileCoord coord = CoordOf(from);
        const TileCoord nearest = _nearestWalkable[from];
        for (const TileCoord neighbour : {TileCoord(coord.X - 1, coord.Z), TileCoord(coord.X + 1, coord.Z),
                                          TileCoord(coord.X, coord.Z - 1), TileCoord(coord.X, coord.Z + 1)}) {
            if (!IsSafeCoord(neighbour))
                continue;
            const int to = IndexOf(neighbour);
            const bool isNew = steps[to] == NotReached;
            if (isNew) {
                steps[to] = steps[from] + 1;
                reached.push_back(to);
            }
            TileCoord& best = _nearestWalkable[to];
            if (steps[to] == steps[from] + 1 && (isNew || std::pair(nearest.X, nearest.Z) < std::pair(best.X, best.Z)))
                best = nearest;
        }
    }
}

template <class Visit>
void GridLayer::ForEachWalkableAround(int index, Visit visit) const
{
    const TileCoord center = CoordOf(index);
    for (int z = center.Z - 1; z <= center.Z + 1; ++z)
        for (int x = center.X - 1; x <= center.X + 1; ++x)
            if (IsWalkableCoord({x, z}))
                visit(IndexOf({x, z}));
}

void GridLayer::FindLands()
{
    _lands.assign(_costs.size(), 0);
    int land = 0;
    std::vector<int> reached;
    for (int first = 0; first < NumCells(); ++first) {
        if (_lands[first] != 0 || Cost(first) <= 0)
            continue;
        _lands[first] = ++land;
        reached.assign(1, first);
        while (!reached.empty()) {
            const int from = reached.back();
            reached.pop_back();
            ForEachWalkableAround(from, [&](int neighbour) {
                if (_lands[neighbour] == 0) {
                    _lands[neighbour] = land;
                    reached.push_back(neighbour);
                }
            });
        }
    }
}

// From blocked land one steps onto any walkable neighbour, and without one jumps to the nearest walkable cell.
bool GridLayer::IsConnected(int from, int to) const
{
    if (from == to || _lands[from] != 0)
        return from == to || _lands[from] == _lands[to];
    bool isEnclosed = true;
    bool isConnected = false;
    ForEachWalkableAround(from, [&](int neighbour) {
        isEnclosed = false;
        isConnected |= _lands[neighbour] == _lands[to];
    });
    return isEnclosed ? _lands[IndexOf(GetNearestWalkableCoord(from))] == _lands[to] : isConnected;
}

} // namespace QvSim::Nav

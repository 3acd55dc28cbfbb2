#pragma once
#include "base/FixedVector2.h"
#include "data/maps/TileCoord.h"

#include <vector>

namespace QvSim::Nav
{

// Where one can walk on a map and what entering each cell costs. There is one cell for each tile. Never changes.
class GridLayer
{
public:
    // `costs` holds the cells row after row: the cell (x, z) at x + z × cellsWide. A cost of 0 can't be walked on.
    GridLayer(int cellsWide, int cellsDeep, std::vector<Fixed> costs);

    const int NumCellsWide;
    const int NumCellsDeep;

    int NumCells() const { return NumCellsWide * NumCellsDeep; }
    int IndexOf(TileCoord coord) const { return coord.X + coord.Z * NumCellsWide; } // of a cell on the map
    TileCoord CoordOf(int index) const { return {index % NumCellsWide, index / NumCellsWide}; }

    bool IsSafeCoord(TileCoord coord) const
    {
        return coord.X >= 0 && coord.X < NumCellsWide && coord.Z >= 0 && coord.Z < NumCellsDeep;
    }
    bool IsWalkableCoord(TileCoord coord) const { return IsSafeCoord(coord) && Cost(IndexOf(coord)) > 0; }
    Fixed Cost(int index) const { return _costs[index]; }

    TileCoord PositionToSafeCoord(FixedVector2 position) const; // always a cell of the map

    // Whether one who stands on the one cell, walkable or not, can ever get to the other.
    bool IsConnected(int from, int to) const;

    // The nearest in steps along X and Z; of equals the lowest X, then the lowest Z; (0, 0) when there is none.
    TileCoord GetNearestWalkableCoord(FixedVector2 position) const;
    TileCoord GetNearestWalkableCoord(int index) const { return _nearestWalkable[index]; }

private:
    void FindNearestWalkableCoords();
    void FindLands();
    template <class Visit>
    void ForEachWalkableAround(int index, Visit visit) const;

    std::vector<Fixed> _costs;
    std::vector<TileCoord> _nearestWalkable;
    std::vector<int> _lands; // by cell: those with the same number hang together; 0 for what can't be walked on
};

} // namespace QvSim::Nav

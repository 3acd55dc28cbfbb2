#pragma once
#include "sim/pathing/GridInstance.h"

#include <cstdint>
#include <optional>
#include <span>

namespace QvSim::Nav
{

// Searches paths with A*. One serves any number of grids over the same map, one search at a time, and keeps nothing
// between searches but its memory.
class PathFinder
{
public:
    explicit PathFinder(const GridLayer& baseLayer);

    // The cells from the first one after the start to the walkable one nearest the end, good until the next search. It
    // is empty when both are the same, and absent when there is no way. The start need not be walkable.
    //
    // A step costs what the cell entered costs, diagonal or not, while the estimate of the rest counts straight steps:
    // the path is not always the cheapest. The order in which cells are looked at decides, so it is part of the result.
    std::optional<std::span<const TileCoord>> TryFindPath(const GridInstance& grid, FixedVector2 start,
                                                          FixedVector2 end);

    int NumCellsExpanded() const { return _numCellsExpanded; } // in the last search, for benchmarks

private:
    struct PathCell {
        std::uint32_t Search = 0; // in which this cell was last reached; everything below is of that search
        std::uint32_t Order = 0;  // how many cells were reached before
        int Parent = 0;
        Fixed CostToHere;
        Fixed HeuristicValue;
        bool Visited = false;
    };
    // An entry of the open list. A cell for which a cheaper way was found has several; the cheapest comes first.
    struct OpenCell {
        std::uint64_t Rank; // heuristic value, then order
        int Index;
    };

    void Begin();
    void Expand(const GridInstance& grid, int index, TileCoord end);
    void Step(const GridInstance& grid, int from, TileCoord to, TileCoord end);
    void Reach(int index, int parent, Fixed costToHere, int stepsToEnd);
    void Open(int index);
    int TakeBest();
    PathCell& At(int index) { return _cells[index]; }

    std::vector<PathCell> _cells;
    std::vector<OpenCell> _open; // a heap
    std::vector<TileCoord> _path;
    std::uint32_t _search = 0;
    std::uint32_t _numReached = 0;
    int _numCellsExpanded = 0;
};

} // namespace QvSim::Nav

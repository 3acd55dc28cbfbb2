#pragma once
#include "sim/pathing/GridInstance.h"

#include <cstdint>
#include <optional>
#include <span>

namespace QvSim::Nav
{

// Searches paths with A*. One serves any number of grids over the same map, one search at a time. The slugs of a group
// ask for nearly the same way one after the other, so it remembers the last ones.
class PathFinder
{
public:
    explicit PathFinder(const GridLayer& baseLayer);

    // The cells from the first one after the start to the walkable one nearest the end, good until the next search. It
    // is empty when both are the same, and absent when there is no way. The start need not be walkable.
    //
    // A step costs what the cell entered costs, diagonal or not, while the estimate of the rest counts straight steps:
    // the path is not always the cheapest. The order in which cells are looked at decides, so it is part of the result.
    //
    // On a map larger than any of the campaign's, who starts near somebody else with the same end joins that one's way.
    std::optional<std::span<const TileCoord>> TryFindPath(const GridInstance& grid, FixedVector2 start,
                                                          FixedVector2 end);

    void Forget();                                             // what it found before
    int NumCellsExpanded() const { return _numCellsExpanded; } // in the last search, for benchmarks

private:
    struct KnownWay {
        int Start = -1;
        int End = -1;
        std::uint64_t Avoided = 0;
        std::vector<TileCoord> Cells;
    };
    static constexpr std::size_t NumKnownWays = 64;
    static constexpr int CellsOfLargeMap = 2048;

    const KnownWay* TryRecall(int start, int end, std::uint64_t avoided) const;
    const KnownWay* TryFindNeighbour(const GridLayer& layer, int start, int end, std::uint64_t avoided) const;
    std::span<const TileCoord> Remember(int start, int end, std::uint64_t avoided);
    bool Search(const GridInstance& grid, int startIndex, int endIndex); // fills _path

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
    void Step(const GridInstance& grid, int from, int to, int stepsToEnd);
    void Reach(int index, int parent, Fixed costToHere, int stepsToEnd);
    void Open(int index);
    int TakeBest();
    PathCell& At(int index) { return _cells[index]; }

    std::vector<PathCell> _cells;
    std::vector<std::uint8_t> _walkableNeighbours; // of each cell, a bit for each
    std::vector<OpenCell> _open;                   // a heap
    std::vector<TileCoord> _path;
    std::vector<KnownWay> _knownWays; // the oldest is replaced next
    std::size_t _nextKnownWay = 0;
    std::uint32_t _search = 0;
    std::uint32_t _numReached = 0;
    int _numCellsExpanded = 0;
};

} // namespace QvSim::Nav

/*
 * Checks PathFinder against fixed examples and against PlainSearch, a slow search that follows the
 * same rules with plain lists. Paths are compared cell by cell, so among ways of equal cost the
 * same one has to come out; the order in which neighbours and waiting cells are looked at is
 * therefore part of what is tested. GridInstance adds the cost of avoided ways to a fixed layer.
 * The last test covers a large map, where a search may join an earlier way.
 */
#include "sim/maps/SimTileHelper.h"
#include "sim/pathing/PathFinder.h"

#include <gtest/gtest.h>

#include <optional>
#include <random>

using namespace QvSim;
using namespace QvSim::Nav;
using SimTileHelper::CenterOfTile;

namespace
{
// '#' can't be walked on, '.' costs 1, a digit so many eighths more. Rows run along Z.
GridLayer Grid(const std::vector<std::string>& rows)
{
    // A cost of zero stands for blocked, and '3' gives 1 + 3/8 = 1.375. Cells go in row by row, so
    // an index is x + z * width.
    std::vector<Fixed> costs;
    for (const std::string& row : rows)
        for (const char cell : row)
            costs.push_back(cell == '#' ? Fixed() : 1 + Fixed::Ratio(cell == '.' ? 0 : cell - '0', 8));
    return GridLayer(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), costs);
}

std::optional<std::vector<TileCoord>> FindPath(PathFinder& finder, const GridInstance& grid, TileCoord start,
                                               TileCoord end)
{
    // No way and an empty way differ: nullopt for the first, an empty list when one is already
    // there.
    const auto path = finder.TryFindPath(grid, CenterOfTile(start), CenterOfTile(end));
    return path ? std::optional(path->Cells) : std::nullopt;
}

// The rules of the search in their plainest form: lists that are scanned from the front.
class PlainSearch
{
public:
    // The cells keep their marks, so an instance is good for one FindPath. NearestWalkable leaves
    // them alone.
    explicit PlainSearch(const GridInstance& grid) : _grid(grid), _cells(grid.BaseLayer.NumCells()) {}

    TileCoord NearestWalkable(TileCoord from) const
    {
        TileCoord best;
        int bestSteps = 32767;
        // x runs outside and z inside, and a later cell must be strictly nearer to win. Ties so go
        // to the lowest x and then the lowest z: with both at three steps from {0, 0}, {0, 3} is
        // taken before {3, 0}. Swapping the loops would change results.
        for (int x = 0; x < _grid.BaseLayer.NumCellsWide; ++x)
            for (int z = 0; z < _grid.BaseLayer.NumCellsDeep; ++z)
                if (_grid.BaseLayer.IsWalkableCoord({x, z}) && from.ApproxDist({x, z}) < bestSteps) {
                    best = {x, z};
                    bestSteps = from.ApproxDist(best);
                }
        return best;
    }

    std::optional<std::vector<TileCoord>> FindPath(TileCoord start, TileCoord destination)
    {
        // A blocked destination is replaced at once; a blocked start stays, and Candidates finds
        // the way out of it.
        const TileCoord end = NearestWalkable(destination);
        std::vector<TileCoord> active{start};
        // The start's own cost is part of every sum alike, so it doesn't affect a choice.
        At(start) = {{}, false, true, CostOf(start), start.ApproxDist(end)};
        while (!active.empty()) {
            std::size_t best = 0;
            // The strict comparison takes the one activated earliest among cells of equal value.
            for (std::size_t i = 1; i < active.size(); ++i)
                if (At(active[i]).Value() < At(active[best]).Value())
                    best = i;
            const TileCoord current = active[best];
            // The end counts when it is taken from the list and not when it is first seen, since a
            // cheaper way to it may turn up while it waits.
            if (current == end) {
                std::vector<TileCoord> path;
                // Runs back from the end and leaves the start out; if both are the same cell, the
                // path is empty.
                for (TileCoord cell = end; cell != start; cell = At(cell).Parent)
                    path.insert(path.begin(), cell);
                return path;
            }
            // Erasing keeps the others in order, which the choice among equals relies on.
            active.erase(active.begin() + best);
            At(current).Visited = true;
            for (const TileCoord next : Candidates(current)) {
                Cell& cell = At(next);
                // A diagonal step costs as much as a straight one, namely the cost of the cell
                // entered.
                const Fixed cost = At(current).Cost + CostOf(next);
                // A visited cell is final, even if this way to it were cheaper.
                if (cell.Visited)
                    continue;
                if (!cell.Activated) {
                    cell = {current, false, true, cost, next.ApproxDist(end)};
                    active.push_back(next);
                } else if (cost + next.ApproxDist(end) < cell.Value()) {
                    // The cell keeps its place in the list, so among equals it still ranks by when
                    // it was first seen.
                    cell.Parent = current;
                    cell.Cost = cost;
                }
            }
        }
        return std::nullopt;
    }

private:
    struct Cell {
        TileCoord Parent;
        bool Visited = false;
        bool Activated = false;
        Fixed Cost;
        int Steps = 0;
        Fixed Value() const { return Cost + Steps; }
    };
    Cell& At(TileCoord coord) { return _cells[_grid.BaseLayer.IndexOf(coord)]; }
    // The cost includes avoided ways, while walkability is asked of the base layer: an avoided
    // cell is dear but stays open.
    Fixed CostOf(TileCoord coord) const { return _grid.Cost(_grid.BaseLayer.IndexOf(coord)); }
    std::vector<TileCoord> Candidates(TileCoord at) const
    {
        // Straight neighbours come before diagonal ones, and this order decides ties. A diagonal
        // step is allowed even between two blocked corners.
        std::vector<TileCoord> candidates;
        for (const TileCoord next :
             {TileCoord(at.X - 1, at.Z), TileCoord(at.X + 1, at.Z), TileCoord(at.X, at.Z - 1),
              TileCoord(at.X, at.Z + 1), TileCoord(at.X - 1, at.Z - 1), TileCoord(at.X + 1, at.Z - 1),
              TileCoord(at.X - 1, at.Z + 1), TileCoord(at.X + 1, at.Z + 1)})
            if (_grid.BaseLayer.IsWalkableCoord(next))
                candidates.push_back(next);
        // With no walkable neighbour the search jumps to the nearest walkable cell, which can be
        // several tiles from a blocked start. A lone walkable cell finds itself, already visited,
        // and the search ends without a path.
        if (candidates.empty())
            candidates.push_back(NearestWalkable(at));
        return candidates;
    }

    const GridInstance& _grid;
    std::vector<Cell> _cells;
};
} // namespace

namespace QvSim
{
// GoogleTest finds this by argument-dependent lookup, so it has to be in the namespace of
// TileCoord.
void PrintTo(const TileCoord& coord, std::ostream* out)
{
    *out << "(" << coord.X << ", " << coord.Z << ")";
}
} // namespace QvSim

TEST(PathFinder, TakesTheWayThatTheOrderOfLookingGives)
{
    struct Case {
        const char* Name;
        std::vector<std::string> Rows;
        TileCoord Start;
        TileCoord End;
        std::optional<std::vector<TileCoord>> Path;
    };
    const std::vector<std::string> open(7, ".......");
    // On open ground {1, 0}, {2, 1}, {3, 2} would cost the same; the expected path is the one that
    // the tie rules give. From blocked land the first step jumps from {0, 0} to {0, 3}. An empty
    // list in braces means a path without steps, as opposed to nullopt.
    for (const Case& c : {
             Case{"open ground", open, {0, 0}, {3, 2}, {{{1, 1}, {2, 2}, {3, 2}}}},
             Case{"already there", open, {2, 2}, {2, 2}, {{}}},
             Case{"between two corners", {".#", "#."}, {0, 0}, {1, 1}, {{{1, 1}}}},
             Case{"no way", {".#.", ".#.", ".#."}, {0, 0}, {2, 0}, std::nullopt},
             Case{"start in blocked land",
                  {"###....", "###....", "###....", ".......", ".......", ".......", "......."},
                  {0, 0},
                  {5, 5},
                  {{{0, 3}, {1, 4}, {2, 5}, {3, 5}, {4, 5}, {5, 5}}}},
         }) {
        const GridLayer layer = Grid(c.Rows);
        PathFinder finder(layer);
        EXPECT_EQ(FindPath(finder, GridInstance(layer), c.Start, c.End), c.Path) << c.Name;
    }
}

TEST(PathFinder, AgreesWithThePlainSearchOnRandomMaps)
{
    // The seed is fixed, so a build draws the same maps in each run and a failure can be repeated.
    std::mt19937 random(7);
    const auto upTo = [&random](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
    for (int map = 0; map < 300; ++map) {
        const int wide = 1 + upTo(20);
        const int deep = 1 + upTo(20);
        // From no blocked cells at all to about nine in ten.
        const int blockedOfTen = upTo(10);
        std::vector<Fixed> costs;
        for (int cell = 0; cell < wide * deep; ++cell)
            costs.push_back(upTo(10) < blockedOfTen ? Fixed() : 1 + Fixed::Ratio(upTo(9), 8));
        const GridLayer layer(wide, deep, costs);
        GridInstance grid(layer);
        PathFinder finder(layer);
        // Finder and grid are kept for five searches, so anything left over from one would show in
        // the next. Each way found also makes its cells dearer for the searches that follow.
        for (int search = 0; search < 5; ++search) {
            const TileCoord start(upTo(wide), upTo(deep));
            const TileCoord end(upTo(wide), upTo(deep));
            ASSERT_EQ(layer.GetNearestWalkableCoord(CenterOfTile(end)), PlainSearch(grid).NearestWalkable(end));

            ASSERT_EQ(FindPath(finder, grid, start, end), PlainSearch(grid).FindPath(start, end)) << "map " << map;
            // Searches again for the Way itself, as FindPath hands out its cells alone. Without a
            // way the grid stays as it is.
            if (const SharedWay way = finder.TryFindPath(grid, CenterOfTile(start), CenterOfTile(end)))
                grid.Avoid(*way);
        }
    }
}

TEST(PathFinder, ShowsWhereOneCanGoAndWhatItCosts)
{
    const GridLayer layer = Grid({"...", ".#."});
    GridInstance grid(layer);
    PathFinder finder(layer);
    std::vector<TileCoord> cells;
    finder.PopulateWalkableNeighbours({1, 1}, cells);
    // Straight before diagonal, as in Candidates. The cell asked about may itself be blocked, and
    // places outside the grid are left out.
    EXPECT_EQ(cells, (std::vector<TileCoord>{{0, 1}, {2, 1}, {1, 0}, {0, 0}, {2, 0}}));

    grid.Avoid(*finder.TryFindPath(grid, CenterOfTile({0, 0}), CenterOfTile({2, 0})));
    // Index 1 is {1, 0}, which lies on the avoided way: 1 + 50.
    EXPECT_EQ(grid.CombineLayers().Cost(1), 51);
    EXPECT_FALSE(grid.CombineLayers().IsWalkableCoord({1, 1}));
    grid.Clear();
    EXPECT_EQ(grid.CombineLayers().Cost(1), 1);
}

// On a map larger than any of the campaign's, slugs that set out together share most of the way.
TEST(PathFinder, JoinsTheWayOfANeighbourOnLargeMaps)
{
    std::vector<std::string> rows;
    for (int z = 0; z < 60; ++z) // walls with a gap at alternating ends
        rows.push_back(z % 4 != 3   ? std::string(60, '.')
                       : z % 8 == 3 ? std::string(59, '#') + '.'
                                    : '.' + std::string(59, '#'));
    const GridLayer layer = Grid(rows);
    const GridInstance grid(layer);
    PathFinder finder(layer);
    const TileCoord end(30, 58);
    // There are 14 walls between rows 1 and 58, with gaps at x 59 and x 0 by turns, so this way
    // winds across the map again and again.
    const auto first = *FindPath(finder, grid, {5, 1}, end);
    // Read before the next search, as the finder's count is that of its latest one.
    const int cellsOfFirst = finder.NumCellsExpanded();
    const TileCoord behindTheWall(5, 5); // must not go back to where the first one set out
    for (const TileCoord start : {TileCoord(4, 0), TileCoord(7, 2), TileCoord(5, 1), behindTheWall}) {
        const auto path = *FindPath(finder, grid, start, end);
        EXPECT_LT(finder.NumCellsExpanded(), cellsOfFirst / 10);
        EXPECT_EQ(path.back(), end);
        // The path leaves out the start, so beginning there checks the first step too. A gap where
        // two ways were joined would show as a step of more than one tile.
        TileCoord at = start;
        for (const TileCoord next : path) {
            EXPECT_TRUE(layer.IsWalkableCoord(next));
            EXPECT_LE(std::max(std::abs(next.X - at.X), std::abs(next.Z - at.Z)), 1);
            at = next;
        }
        // From {5, 5} back to {5, 1} it is 54 steps to the gap at x 59 and as many back, far more
        // than the 10 allowed.
        EXPECT_LE(path.size(), first.size() + 10);
    }
}

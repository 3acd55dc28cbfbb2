#include "sim/maps/SimTileHelper.h"
#include "sim/pathing/PathFinder.h"

#include <benchmark/benchmark.h>

// How long searches take on a map of caves: about a third of it is rock.
namespace
{

using namespace QvSim;

Nav::GridLayer Caves(int size)
{
    std::vector<Fixed> costs;
    for (int z = 0; z < size; ++z)
        for (int x = 0; x < size; ++x) {
            const bool isRock = (x * 7 + z * 3) % 11 < 4 && x % 9 != 4 && z % 9 != 4;
            costs.push_back(isRock ? Fixed() : 1 + Fixed::Ratio((x * 5 + z) % 8, 8));
        }
    return Nav::GridLayer(size, size, costs);
}

void FindPath(benchmark::State& state)
{
    const int size = static_cast<int>(state.range(0));
    const Nav::GridLayer layer = Caves(size);
    const Nav::GridInstance grid(layer);
    Nav::PathFinder finder(layer);
    const FixedVector2 start = SimTileHelper::CenterOfTile({4, 4});
    const FixedVector2 end = SimTileHelper::CenterOfTile({size - 5, size / 2});
    double cells = 0;
    for (auto _ : state) {
        finder.Forget();
        benchmark::DoNotOptimize(finder.TryFindPath(grid, start, end));
        cells += finder.NumCellsExpanded();
    }
    state.counters["cells"] = cells / static_cast<double>(state.iterations());
    state.counters["per cell"] = benchmark::Counter(cells, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

} // namespace

BENCHMARK(FindPath)->Arg(32)->Arg(64)->Arg(128);

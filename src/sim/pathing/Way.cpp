#include "sim/pathing/Way.h"

namespace QvSim::Nav
{

// Most ways fit in from the start; only longer ones make it grow.
Way::Way(const GridLayer& layer) : Area(layer.NumCells())
{
    const int expectedCells = 2 * (layer.NumCellsWide + layer.NumCellsDeep);
    Cells.reserve(expectedCells);
    Distances.reserve(expectedCells);
}

void Way::Measure(const GridLayer& layer)
{
    constexpr Fixed RootOfTwo = Fixed::FromRaw(92682);
    Distances.resize(Cells.size());
    Area.Clear();
    Fixed distance;
    for (std::size_t i = 0; i < Cells.size(); ++i) {
        if (i > 0)
            distance += Cells[i].X != Cells[i - 1].X && Cells[i].Z != Cells[i - 1].Z ? RootOfTwo : 1;
        Distances[i] = distance;
        Area.Add(layer.IndexOf(Cells[i]));
    }
}

} // namespace QvSim::Nav

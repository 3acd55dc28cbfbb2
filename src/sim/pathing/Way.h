#pragma once
#include "sim/pathing/CellSet.h"
#include "sim/pathing/GridLayer.h"

#include <memory>

namespace QvSim::Nav
{

// Cells from neighbour to neighbour, as a search found them. All who walk there share it: it never changes again.
struct Way {
    explicit Way(const GridLayer& layer);
    void Measure(const GridLayer& layer); // once it has its cells

    std::vector<TileCoord> Cells;
    std::vector<Fixed> Distances; // of each from the first
    CellSet Area;                 // all of them
};
using SharedWay = std::shared_ptr<const Way>;

} // namespace QvSim::Nav

#pragma once
#include "sim/pathing/GridLayer.h"

#include <span>

namespace QvSim::Nav
{

// The map's cells as one unit sees them: some cost it more than others.
class GridInstance
{
public:
    explicit GridInstance(const GridLayer& baseLayer) : BaseLayer(baseLayer), _avoided(baseLayer.NumCells()) {}

    const GridLayer& BaseLayer;

    Fixed Cost(int index) const
    {
        const Fixed cost = BaseLayer.Cost(index);
        return _avoided[index] ? cost + AvoidedCellCost : cost;
    }
    // From now on entering these costs 50 more. That is never taken back.
    void Avoid(std::span<const TileCoord> cells)
    {
        for (const TileCoord cell : cells)
            _avoided[BaseLayer.IndexOf(cell)] = true;
    }

private:
    static constexpr Fixed AvoidedCellCost = 50;

    std::vector<bool> _avoided;
};

} // namespace QvSim::Nav

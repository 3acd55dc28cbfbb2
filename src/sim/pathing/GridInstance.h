#pragma once
#include "sim/pathing/GridLayer.h"

#include <cstdint>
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
        for (const TileCoord cell : cells) {
            const int index = BaseLayer.IndexOf(cell);
            if (!_avoided[index])
                AvoidedCells ^= Mix(static_cast<std::uint64_t>(index) + 1);
            _avoided[index] = true;
        }
        if (!cells.empty())
            AvoidedWays = Mix(AvoidedWays + static_cast<std::uint64_t>(BaseLayer.IndexOf(cells.back())) + 1);
    }

    // Two grids of the same map with the same number cost the same everywhere.
    std::uint64_t AvoidedCells = 0;
    // With this one they avoid ways that led to the same places, if not just the same cells.
    std::uint64_t AvoidedWays = 0;

private:
    static constexpr Fixed AvoidedCellCost = 50;

    static constexpr std::uint64_t Mix(std::uint64_t number)
    {
        number = (number ^ number >> 30) * 0xBF58476D1CE4E5B9;
        number = (number ^ number >> 27) * 0x94D049BB133111EB;
        return number ^ number >> 31;
    }

    std::vector<bool> _avoided;
};

} // namespace QvSim::Nav

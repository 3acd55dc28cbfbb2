#include "sim/managers/GorvaldAreaManager.h"

#include <cmath>
#include <limits>

namespace QvSim
{

// The only place of the battle that computes in floating point: each step is rounded to single precision, so every
// device finds the same area. The first of equals wins.
GorvaldArea* GorvaldAreaManager::FindClosestGorvaldArea(const Gorvald& gorvald, FixedVector2 position)
{
    GorvaldArea* closest = nullptr;
    float best = std::numeric_limits<float>::infinity();
    for (GorvaldArea& area : AllGorvaldAreas) {
        if (area.IsOccupied() && area.OccupiedGorvald != &gorvald)
            continue;
        const float across = area.Position.X.ToFloat() - position.X.ToFloat();
        const float along = area.Position.Y.ToFloat() - position.Y.ToFloat();
        const float distance = std::sqrt(along * along + across * across);
        if (distance < best) {
            closest = &area;
            best = distance;
        }
    }
    return closest;
}

} // namespace QvSim

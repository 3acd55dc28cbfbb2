#pragma once
#include "sim/entities/GorvaldArea.h"

#include <deque>

namespace QvSim
{

class GorvaldAreaManager
{
public:
    std::deque<GorvaldArea> AllGorvaldAreas; // they stay where they are
    GorvaldArea& Spawn(FixedVector2 position) { return AllGorvaldAreas.emplace_back(position); }

    // Of those that are free or the Gorvald's own already; none when there are none.
    GorvaldArea* FindClosestGorvaldArea(const Gorvald& gorvald, FixedVector2 position);
};

} // namespace QvSim

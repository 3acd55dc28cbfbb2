#pragma once
#include "base/FixedVector2.h"

namespace QvSim
{

class Gorvald;

// A spot beside a tower slot or nexus where one Gorvald at a time can be seen standing.
struct GorvaldArea {
    FixedVector2 Position;
    Gorvald* OccupiedGorvald = nullptr;
};

} // namespace QvSim

#pragma once
#include "sim/entities/BaseEntity.h"

namespace QvSim
{

class Gorvald;

class IGorvaldAreaListener // there is nothing to tell yet
{
public:
    virtual ~IGorvaldAreaListener() = default;
};

// A spot beside a tower slot or nexus where one Gorvald at a time can be seen standing. It lives in no table and never
// ends.
struct GorvaldArea final : ListenableEntity<IGorvaldAreaListener> {
    explicit GorvaldArea(FixedVector2 position) { Position = position; }

    Gorvald* OccupiedGorvald = nullptr;
    bool IsOccupied() const { return OccupiedGorvald != nullptr; }
    void OccupyGorvaldArea(Gorvald& gorvald) { OccupiedGorvald = &gorvald; }
    void LeaveGorvaldArea() { OccupiedGorvald = nullptr; }
};

} // namespace QvSim

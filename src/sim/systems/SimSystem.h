#pragma once
#include "base/Fixed.h"

#include <cstdint>

namespace QvSim
{

class Simulation;
class SimWorld;

// A step of every frame. `Simulation` says which comes after which.
class SimSystem
{
public:
    explicit SimSystem(SimWorld& world) : World(world) {}
    virtual ~SimSystem() = default;
    virtual void Initialize(Simulation&) {}
    virtual void Update(Fixed deltaSeconds, std::int64_t frame) = 0;
    virtual void LateUpdate(Fixed, std::int64_t) {}

protected:
    SimWorld& World;
};

} // namespace QvSim

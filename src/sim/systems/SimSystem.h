#pragma once
#include "base/Fixed.h"

#include <cstdint>

namespace QvSim
{

class Simulation;
class SimWorld;

// A step of every frame. Systems run in the order in which the simulation made them.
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

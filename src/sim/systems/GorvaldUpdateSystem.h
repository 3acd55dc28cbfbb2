#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Gorvalds, and those who wait for their return.
class GorvaldUpdateSystem final : public SimSystem
{
public:
    explicit GorvaldUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Turns what pushed the slugs in this frame into a step of each.
class SlugMovementSystem final : public SimSystem
{
public:
    explicit SlugMovementSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

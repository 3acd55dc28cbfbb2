#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Turns what pushed the slugs in this frame into a step of each.
class SlugMovementSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Gorvalds, and those who wait for their return.
class GorvaldUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Lets every computer opponent think. It runs last: they see all that the frame has brought.
class AIUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

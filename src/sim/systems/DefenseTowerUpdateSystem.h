#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Defense towers are built and shoot.
class DefenseTowerUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

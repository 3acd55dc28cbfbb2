#pragma once
#include "sim/systems/SimSystem.h"
#include "sim/world/Timers.h"

namespace QvSim
{

// Pays every player 5 energy every 5 seconds. For battles that add it; the standard one pays through the nexus.
class EnergyGenerationSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    RepeatingTimer _timerGiveEnergy{5};
};

} // namespace QvSim

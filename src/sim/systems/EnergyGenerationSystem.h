#pragma once
#include "sim/systems/SimSystem.h"
#include "sim/world/Timers.h"

namespace QvSim
{

class SimWorld;

// Pays every player 5 energy every 5 seconds. For battles that add it; the standard one pays through the nexus.
class EnergyGenerationSystem final : public SimSystem
{
public:
    explicit EnergyGenerationSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
    RepeatingTimer _timerGiveEnergy{5};
};

} // namespace QvSim

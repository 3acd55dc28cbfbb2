#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Defense towers are built and shoot.
class DefenseTowerUpdateSystem final : public SimSystem
{
public:
    explicit DefenseTowerUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Lets every computer opponent think. It runs last: they see all that the frame has brought.
class AIUpdateSystem final : public SimSystem
{
public:
    explicit AIUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Effect dispensers: each serves its area until its time is up.
class EffectDispenserUpdateSystem final : public SimSystem
{
public:
    explicit EffectDispenserUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

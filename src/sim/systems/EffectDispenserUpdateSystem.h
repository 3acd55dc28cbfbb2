#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Effect dispensers: each serves its area until its time is up.
class EffectDispenserUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

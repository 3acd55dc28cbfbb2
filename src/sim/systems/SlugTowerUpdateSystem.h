#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Slug towers are built and train slugs.
class SlugTowerUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Groups, workers and slugs decide what they want to do. Slugs don't move yet: they gather pushes.
class UnitUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

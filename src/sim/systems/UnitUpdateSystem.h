#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Groups, workers and slugs decide what they want to do. Slugs don't move yet: they gather pushes.
class UnitUpdateSystem final : public SimSystem
{
public:
    explicit UnitUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Runs what pays: geysers, extractors and nexuses, in this order.
class ResourceUpdateSystem final : public SimSystem
{
public:
    explicit ResourceUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

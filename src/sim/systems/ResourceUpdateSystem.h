#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Runs what pays: geysers, extractors and nexuses, in this order.
class ResourceUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

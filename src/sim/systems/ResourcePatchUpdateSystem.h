#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Lets units capture resource patches. A battle that has patches adds it; the standard one has none.
class ResourcePatchUpdateSystem final : public SimSystem
{
public:
    explicit ResourcePatchUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

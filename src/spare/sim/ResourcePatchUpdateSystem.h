#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Lets units capture resource patches. A battle that has patches adds it; the standard one has none.
class ResourcePatchUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

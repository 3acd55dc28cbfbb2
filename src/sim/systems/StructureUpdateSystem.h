#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Tower slots: those that nobody works on recover.
class StructureUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

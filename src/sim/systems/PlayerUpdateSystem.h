#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

// Cools the players' Gorvald abilities down and trains their slugs.
class PlayerUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;
};

} // namespace QvSim

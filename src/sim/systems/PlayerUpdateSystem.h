#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimWorld;

// Cools the players' Gorvald abilities down and trains their slugs.
class PlayerUpdateSystem final : public SimSystem
{
public:
    explicit PlayerUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

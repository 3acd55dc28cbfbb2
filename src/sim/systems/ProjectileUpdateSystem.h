#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimpleProjectile;

// Projectiles fly, and deliver what they carry when they arrive.
class ProjectileUpdateSystem final : public SimSystem
{
public:
    using SimSystem::SimSystem;
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    void Deliver(SimpleProjectile& projectile);
};

} // namespace QvSim

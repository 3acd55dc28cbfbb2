#pragma once
#include "sim/systems/SimSystem.h"

namespace QvSim
{

class SimpleProjectile;
class SimWorld;
struct EntityImpactEffectDI;

// Projectiles fly, and deliver what they carry when they arrive.
class ProjectileUpdateSystem final : public SimSystem
{
public:
    explicit ProjectileUpdateSystem(SimWorld& world) : _world(world) {}
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    void Deliver(SimpleProjectile& projectile);
    void Hit(const SimpleProjectile& projectile, const EntityImpactEffectDI& impact);

    SimWorld& _world;
};

} // namespace QvSim

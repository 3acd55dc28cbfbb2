#pragma once
#include "engine/container/Pool.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace QvSim
{
class SimpleProjectile;
}

// A projectile in flight, out of a pool.
class ArenaProjectile final : public Component
{
public:
    class Pool final : public ::Pool<ArenaProjectile, const QvSim::SimpleProjectile&>
    {
        void OnCreated(ArenaProjectile& item) override;
        void OnSpawned(ArenaProjectile& item) override;
        void Reinitialize(const QvSim::SimpleProjectile& projectile, ArenaProjectile& item) override;
        void OnDespawned(ArenaProjectile& item) override;
    };

    void Launch();
    void Impact(const Vector3& place); // and back into the pool

private:
    const QvSim::SimpleProjectile* _projectile = nullptr;
    Pool* _pool = nullptr;
};
Template ArenaProjectileTemplate();

#pragma once
#include "engine/container/Pool.h"
#include "engine/container/Template.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "sim/entities/EntityRef.h"

class ArenaAssetLibrary;
class ArenaEffects;
class ArenaFeedback;
class ArenaObjectManager;
class ArenaTransformInterpolator;
class Camera;
class Clock;
class CrowdMember;
class ManagedEffect;
class SpriteRenderer;
struct ProjectileEffects;
namespace QvSim
{
class SimpleProjectile;
class SimWorld;
} // namespace QvSim

// A projectile in flight, out of a pool. It rises and falls on its way and leaves a trail.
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

    void Inject(Container& services) override;
    void Launch();
    void Impact(); // flies the rest of its way, and goes back into the pool
    void LateUpdate() override;

    static float RiseAt(float flown, float remaining, float arc); // distances

private:
    void Show(float seconds);
    Vector3 AsideOf(const CrowdMember* slug) const;
    Vector3 MiddleOf(QvSim::EntityRef building) const; // above where slugs are hit

    ArenaObjectManager* _views = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    const ArenaEffects* _allEffects = nullptr;
    ArenaFeedback* _feedback = nullptr;
    const Camera* _camera = nullptr;
    const Clock* _clock = nullptr;
    const QvSim::SimWorld* _world = nullptr;
    ArenaTransformInterpolator* _movement = nullptr; // these are parts of the same template
    SpriteRenderer* _sprite = nullptr;
    ManagedEffect* _flight = nullptr;

    const QvSim::SimpleProjectile* _projectile = nullptr; // none once it has hit
    const ProjectileEffects* _effects = nullptr;
    Pool* _pool = nullptr;
    Vector3 _start;
    Vector3 _target;
    Vector3 _direction;              // over the ground
    Vector3 _startAside;             // from there to where its source was seen
    Handle<CrowdMember> _targetSlug; // none: it flies at a building or a place
    Vector3 _targetMiddle;
    Vector3 _lastPlace; // of the picture
};
Template ArenaProjectileTemplate();

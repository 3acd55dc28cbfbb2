#include "arena/views/ArenaProjectile.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/FixUtil.h"
#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/effects/ManagedEffect.h"
#include "arena/views/ArenaTransformInterpolator.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/world/SimWorld.h"
#include "stage/crowd/CrowdMember.h"

namespace
{
constexpr Vector3 Muzzle{0, 0.5f, 0};
// Buildings are hit in their middle, and shoot from there.
constexpr Vector3 MiddleOfTower{0, 0.6f, 0};
constexpr Vector3 MiddleOfNexus{0, 1, 0};
} // namespace

Template ArenaProjectileTemplate()
{
    return {"Projectile", [](SceneObject& object) {
                object.Add<ArenaTransformInterpolator>();
                object.Add<ArenaProjectile>();
                SceneObject& body = object.AddChild("Body");
                body.Add<SpriteRenderer>().Pivot = {0.5f, 0.5f};
                body.Add<ManagedEffect>();
            }};
}

void ArenaProjectile::Pool::OnCreated(ArenaProjectile& item)
{
    item._pool = this;
    item.Object().SetActive(false);
}

void ArenaProjectile::Pool::OnSpawned(ArenaProjectile& item)
{
    item.Object().SetActive(true);
}

void ArenaProjectile::Pool::Reinitialize(const QvSim::SimpleProjectile& projectile, ArenaProjectile& item)
{
    item._projectile = &projectile;
}

void ArenaProjectile::Pool::OnDespawned(ArenaProjectile& item)
{
    item._projectile = nullptr;
    item.Object().SetActive(false);
}

void ArenaProjectile::Inject(Container& services)
{
    _views = &services.Get<ArenaObjectManager>();
    _pictures = &services.Get<ArenaAssetLibrary>();
    _allEffects = &services.Get<ArenaEffects>();
    _feedback = &services.Get<ArenaFeedback>();
    _camera = &services.Get<Camera>();
    _clock = &services.Get<Clock>();
    _world = &services.Get<QvSim::SimWorld>();
    _movement = Object().Get<ArenaTransformInterpolator>();
    _sprite = Object().GetBelow<SpriteRenderer>(true);
    _flight = _sprite->Object().Get<ManagedEffect>();
}

Vector3 ArenaProjectile::AsideOf(const CrowdMember* slug) const
{
    return slug ? slug->Aside() : Vector3();
}

Vector3 ArenaProjectile::MiddleOf(QvSim::EntityRef building) const
{
    if (_views->Nexii.TryGet(building.GlobalId))
        return MiddleOfNexus;
    const bool isTower =
        _views->SlugTowers.TryGet(building.GlobalId) || _views->DefenseTowers.TryGet(building.GlobalId);
    return isTower ? MiddleOfTower : Vector3();
}

void ArenaProjectile::Launch()
{
    const QvSim::SimpleProjectile::Config& flight = _projectile->Configuration();
    const auto find = [this](QvSim::EntityRef ref) {
        const ArenaSlug* slug = _views->Slugs.TryGet(ref.GlobalId);
        return slug ? slug->Object().Get<CrowdMember>() : nullptr;
    };
    _startAside = AsideOf(find(flight.Source)) + MiddleOf(flight.Source);
    _targetSlug = find(flight.Target.Entity);
    _targetMiddle = MiddleOf(flight.Target.Entity);
    _effects = &_allEffects->OfProjectile(_projectile->ResId());
    _sprite->Picture = _pictures->Projectiles.TryGet(_projectile->ResId());
    _sprite->Height = _effects->Size;
    _sprite->Roll = 0;
    _movement->Follow(*_projectile, Muzzle);
    _start = Object().Position();
    _lastPlace = _start + _startAside;
    const Vector3 way = FixUtil::ToVec3(flight.Target.Position(*_world)) + Muzzle - _start;
    _direction = way == Vector3() ? Vector3{0, 0, 1} : Normalized(way);
    _feedback->Play(_effects->OnFire, {.Position = _lastPlace, .Direction = _direction});
    _flight->Begin(_effects->Flight, 1, _direction);
    if (ArenaDefenseTower* tower = _views->DefenseTowers.TryGet(flight.Source.GlobalId))
        tower->Recoil();
}

float ArenaProjectile::RiseAt(float flown, float remaining, float arc)
{
    const float way = flown + remaining;
    return way > 0 ? 4 * arc * flown * remaining / way : 0;
}

void ArenaProjectile::LateUpdate()
{
    if (_projectile)
        _target = FixUtil::ToVec3(_projectile->Configuration().Target.Position(*_world)) + Muzzle;
    Show(_clock->FrameTime());
    if (_projectile || !_movement->IsThere())
        return;
    _flight->Finish();
    _feedback->Play(_effects->OnImpact, {.Position = _lastPlace, .Direction = _direction});
    _pool->Despawn(*this);
}

void ArenaProjectile::Show(float seconds)
{
    const Vector3 ground = Object().Position();
    const float flown = Distance(_start, ground), remaining = Distance(ground, _target);
    const float share = flown > 0 ? flown / (flown + remaining) : 0;
    // From where its source is seen to where its target is.
    const Vector3 aside = Lerp(_startAside, AsideOf(_targetSlug.Get()) + _targetMiddle, share);
    const Vector3 up{0, RiseAt(flown, remaining, _effects->Arc), 0};
    _sprite->Object().SetLocalPosition(aside + up);

    const Vector3 place = ground + aside + up, way = place - _lastPlace;
    _lastPlace = place;
    if (_effects->Spin != 0) {
        _sprite->Roll -= _effects->Spin * seconds;
    } else if (!(way == Vector3())) {
        const Quaternion& view = _camera->Object().LocalRotation();
        _sprite->Roll = Degrees(std::atan2(Dot(way, view * Vector3{0, 1, 0}), Dot(way, view * Vector3{1, 0, 0})));
    }
}

void ArenaProjectile::Impact()
{
    _movement->Finish();
    _target = FixUtil::ToVec3(_projectile->Position) + Muzzle;
    _projectile = nullptr;
}

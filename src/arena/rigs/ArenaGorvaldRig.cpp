/*
 * Shows a Gorvald as a puppet on a sprite and plays its motions and bursts. The template puts
 * shadow, sprite, puppet and rig on one object, and Inject takes the puppet from there, so
 * Configure has to come after it. Motions started by calls run until Update finds them finished;
 * then the rig idles or, once it is leaving, destroys its object.
 */
#include "arena/rigs/ArenaGorvaldRig.h"

#include "arena/effects/ArenaBursts.h"
#include "arena/rigs/Motions.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RingRenderer.h"

namespace
{
constexpr float GorvaldHeight = 2.1f;
constexpr float GorvaldFeet = 0.115f;
constexpr Vector3 Middle{0, 1, 0};
} // namespace

Template ArenaGorvaldRigTemplate()
{
    return {"GorvaldBody", [](SceneObject& object) {
                RingRenderer::AddShadow(object, 0.7f);
                auto& sprite = object.Add<SpriteRenderer>(nullptr, GorvaldHeight);
                sprite.Pivot.Y = GorvaldFeet;
                object.Add<Puppet>();
                object.Add<ArenaGorvaldRig>();
            }};
}

void ArenaGorvaldRig::Inject(Container& services)
{
    _services = &services;
    _bursts = &services.Get<ArenaBursts>();
    _puppet = Object().Get<Puppet>();
}

void ArenaGorvaldRig::Configure(const std::string& gorvaldId, std::shared_ptr<TintBlock> ownerColors)
{
    Assets& assets = _services->Get<Assets>();
    const std::string address = "Icons/Gorvalds/" + gorvaldId;
    // The picture for actions has the address of the front one with "_cast" added.
    _puppet->Wear({.Front = assets.Get<Picture>(address), .Action = assets.Get<Picture>(address + "_cast")},
                  std::move(ownerColors));
    _puppet->Play(Motions::Appear);
    _bursts->Play(Burst::Glow, Object().Position());
}

void ArenaGorvaldRig::SetDirection(const Vector3& directionNormalized)
{
    // The camera's right axis in the world: a direction with a negative share of it points left on
    // the screen. The back is never shown.
    const Vector3 right = _services->Get<Camera>().Object().LocalRotation() * Vector3{1, 0, 0};
    _puppet->Face(false, Dot(directionNormalized, right) < 0);
}

void ArenaGorvaldRig::PlayAnimUseAbility()
{
    // A cast would replace the leaving motion, whose end Update waits for to remove the object.
    if (_isLeaving)
        return;
    _puppet->Play(Motions::Cast);
    _bursts->Play(Burst::Star, Object().Position() + Middle * 1.6f);
}

void ArenaGorvaldRig::PlayAnimTakeDamage()
{
    _puppet->Flash(Color::Hex(0xff4a3a));
    // A hit does not cut short a cast or the leaving; there the flash alone tells of it.
    if (!_isLeaving && _puppet->Motion() != &Motions::Cast)
        _puppet->Play(Motions::Recoil);
}

void ArenaGorvaldRig::DisappearThenFinish(DisappearType type)
{
    // Nothing here resets this, so the next motion to finish ends the object.
    _isLeaving = true;
    _puppet->Play(type == DisappearType::Destroyed ? Motions::Fall : Motions::Teleport);
    if (type == DisappearType::BeginningTeleport)
        _bursts->Play(Burst::Glow, Object().Position() + Middle);
}

void ArenaGorvaldRig::Update()
{
    if (!_puppet->IsFinished())
        return;
    if (!_isLeaving)
        return _puppet->Continue(Motions::Idle);
    _bursts->Play(Burst::Smoke, Object().Position() + Middle * 0.4f, Colors::White, 1.6f);
    Object().Destroy();
}

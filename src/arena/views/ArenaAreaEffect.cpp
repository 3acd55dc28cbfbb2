/*
 * Shows the ground picture of one area effect and runs the ManagedEffect beside it. Inject
 * collects the look, radius, picture and power from the dispenser's data, and Awake hands look and
 * radius to the effect, so Inject must have run first. Update then drives size and opacity from
 * _age, until Finish has been called, the picture has faded and the effect has ended.
 */
#include "arena/views/ArenaAreaEffect.h"

#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ManagedEffect.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/EffectDispenser.h"
#include "sim/kinds/AreaEffectDispenserDI.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"
#include "stage/camera/CameraDirectionService.h"

namespace
{
constexpr float SecondsToOpen = 0.25f;
constexpr float LeastSeconds = 0.6f; // also of what works once
constexpr float SecondsToFade = 0.4f;

// The data is compared by address, so an equal copy of it would not be found. The result is null
// when no player's ability holds this very dispenser data.
const QvSim::ISimGorvaldAbilityInstanceData* FindPower(const QvSim::AreaEffectDispenserDI& area,
                                                       const QvSim::SimWorld& world)
{
    for (const auto& player : world.Players->AllPlayers())
        for (const QvSim::GorvaldAbility& ability : player->Abilities.All)
            if (const auto& dropped = ability.AbilityData->AreaEffectDispenser; dropped && &*dropped == &area)
                return ability.AbilityData;
    return nullptr;
}
} // namespace

Template ArenaAreaEffectTemplate()
{
    return {"AreaEffect", [](SceneObject& object) {
                object.Add<ArenaAreaEffect>();
                object.Add<ManagedEffect>();
                auto& ground = object.Add<SpriteRenderer>();
                ground.IsFlat = true;
                ground.Layer = WorldLayer::Marks;
                ground.Order = 2;
                ground.Pivot = {0.5f, 0.5f};
            }};
}

void ArenaAreaEffect::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _ground = Object().Get<SpriteRenderer>();
    const auto& area = *services.Get<const QvSim::EffectDispenser>().DispenserData;
    _look = services.Get<ArenaEffects>().AreaEffects.TryGet(area.ResId);
    _radius = area.Radius.ToFloat();
    _power = FindPower(area, services.Get<QvSim::SimWorld>());
    _ground->Picture = services.Get<ArenaAssetLibrary>().AreaGrounds.TryGet(area.ResId);
    // No size until the first Update, so it does not flash up whole.
    _ground->Height = 0;
}

void ArenaAreaEffect::Awake()
{
    Object().SetLocalRotation(Quaternion::Euler(0, 45, 0)); // upright to the camera
    Object().Get<ManagedEffect>()->Begin(*_look, _radius);
}

void ArenaAreaEffect::Finish()
{
    _isFinishing = true;
    Object().Get<ManagedEffect>()->Finish();
}

const Color& ArenaAreaEffect::ColorOfHits() const
{
    return _look->Color;
}

Vector3 ArenaAreaEffect::RightEdge() const
{
    return Object().Position() + CameraDirectionService::TransformOffsetToCameraDirectionxZ({_radius, 0, 0});
}

Vector3 ArenaAreaEffect::FarEdge() const
{
    return Object().Position() - CameraDirectionService::DirectionTowardCameraXZ * _radius;
}

void ArenaAreaEffect::Update()
{
    const float seconds = _clock->FrameTime();
    _age += seconds;
    // An area finished after 0.1 s still stays until 0.6 s and has faded by about 1 s.
    if (_isFinishing && _age > LeastSeconds)
        _opacity -= seconds / SecondsToFade;
    // Both must be over: a long effect keeps the object alive with an invisible picture, and a
    // short one does not cut off the fade.
    if (_opacity <= 0 && Object().Get<ManagedEffect>()->HasEnded())
        return Object().Destroy();

    const float open = std::min(_age / SecondsToOpen, 1.0f);
    // Opening overshoots: 0.9 at half time, about 1.06 at four fifths, 1 at the end. The sine
    // starts from 0 there, so the breathing of 2.5 percent sets in without a jump.
    const float spring = open < 1 ? open * (2.6f - 1.6f * open) : 1 + 0.025f * std::sin((_age - SecondsToOpen) * 4);
    _ground->Height = 2 * _radius * spring;
    _ground->Tint.A = std::max(_opacity, 0.0f) * 0.85f;
}

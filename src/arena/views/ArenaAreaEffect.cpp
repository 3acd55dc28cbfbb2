#include "arena/views/ArenaAreaEffect.h"

#include "arena/effects/AreaLook.h"
#include "arena/effects/ArenaFeedback.h"
#include "base/Clock.h"
#include "base/Random.h"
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
constexpr float SecondsBetweenSparks = 0.24f; // where the radius is 1; few enough to see who stands there

bool IsOfGorvald(const QvSim::AreaEffectDispenserDI& area, const QvSim::SimWorld& world)
{
    for (const auto& player : world.Players->AllPlayers())
        for (const QvSim::GorvaldAbility& ability : player->Abilities.All)
            if (const auto& dropped = ability.AbilityData->AreaEffectDispenser; dropped && &*dropped == &area)
                return true;
    return false;
}
} // namespace

Template ArenaAreaEffectTemplate()
{
    return {"AreaEffect", [](SceneObject& object) {
                object.Add<ArenaAreaEffect>();
                auto& ground = object.Add<SpriteRenderer>();
                ground.IsFlat = true;
                ground.Layer = WorldLayer::Marks;
                ground.Order = 2;
                ground.Pivot = {0.5f, 0.5f};
            }};
}

void ArenaAreaEffect::Inject(Container& services)
{
    _feedback = &services.Get<ArenaFeedback>();
    _bursts = &services.Get<ArenaBursts>();
    _clock = &services.Get<Clock>();
    _ground = Object().Get<SpriteRenderer>();
    const auto& area = *services.Get<const QvSim::EffectDispenser>().DispenserData;
    _look = &AreaLook::Of(area.ResId);
    _radius = area.Radius.ToFloat();
    _isPower = IsOfGorvald(area, services.Get<QvSim::SimWorld>());
    _ground->Picture = services.Get<ArenaAssetLibrary>().AreaEffects.TryGet(area.ResId);
    _ground->Height = 0;
}

void ArenaAreaEffect::Awake()
{
    Object().SetLocalRotation(Quaternion::Euler(0, 45, 0)); // upright to the camera
}

const Color& ArenaAreaEffect::ColorOfHits() const
{
    return _look->Color;
}

Vector3 ArenaAreaEffect::RightEdge() const
{
    return Object().Position() + CameraDirectionService::TransformOffsetToCameraDirectionxZ({_radius, 0, 0});
}

// The small ones of slugs come often, and with little noise.
void ArenaAreaEffect::Strike()
{
    const Vector3 middle = Object().Position();
    _feedback->Wave(middle, _radius * 1.25f, _look->Color);
    if (_look->Shake > 0)
        _feedback->Shake(middle, _look->Shake);
    const int bursts = int(_radius * _radius);
    for (int i = 0; i < bursts; ++i) { // like the seeds of a sunflower
        const float angle = float(i) * 2.4f, distance = _radius * std::sqrt((float(i) + 0.5f) / float(bursts));
        _feedback->Play(_look->Rises, middle + Vector3{std::cos(angle), 0.2f, std::sin(angle)} * distance,
                        Colors::White, 1.5f);
    }
}

void ArenaAreaEffect::Update()
{
    if (_age == 0)
        Strike();
    const float seconds = _clock->FrameTime();
    _age += seconds;
    if (_isFinishing && _age > LeastSeconds)
        _opacity -= seconds / SecondsToFade;
    if (_opacity <= 0)
        return Object().Destroy();

    const float open = std::min(_age / SecondsToOpen, 1.0f);
    const float spring = open < 1 ? open * (2.6f - 1.6f * open) : 1 + 0.025f * std::sin((_age - SecondsToOpen) * 4);
    _ground->Height = 2 * _radius * spring;
    _ground->Tint.A = _opacity * 0.85f;
    if (_age < _nextSpark || _isFinishing)
        return;
    _nextSpark += SecondsBetweenSparks / _radius;
    const float angle = Random::Range(0.0f, 2 * Pi), distance = _radius * std::sqrt(Random::Unit()) * 0.85f;
    _bursts->Trail(_look->Rises, Object().Position() + Vector3{std::cos(angle), 0.1f, std::sin(angle)} * distance, 1);
}

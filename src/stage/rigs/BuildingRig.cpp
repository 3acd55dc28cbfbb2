#include "stage/rigs/BuildingRig.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/rigs/ICrowd.h"

#include <algorithm>

namespace
{
constexpr float DropHeight = 10;
constexpr float DropSeconds = 0.5f;
constexpr float HeadHeight = 0.6f; // of a slug: higher ones look over the roof
constexpr float HalfWidth = 0.35f; // of its height
constexpr float SeeThrough = 0.5f;
constexpr float SecondsToFade = 0.4f;
constexpr float SecondsBetweenLooks = 0.1f;
} // namespace

void BuildingRig::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _bursts = &services.Get<ArenaBursts>();
    _camera = &services.Get<Camera>();
    _crowd = services.Find<ICrowd>();
    _puppet = Object().Get<Puppet>();
}

bool BuildingRig::HidesSomebody() const
{
    const Quaternion& view = _camera->Object().LocalRotation();
    const Vector3 right = view * Vector3{1, 0, 0}, away{-right.Z, 0, right.X}, place = Object().Position();
    const float height = Object().Get<SpriteRenderer>()->Height * Object().Scale().Y;
    const float depth = (height - HeadHeight) / std::abs((view * Vector3{0, 0, 1}).Y);
    return std::ranges::any_of(_crowd->Places(), [&](const Vector3& somebody) {
        const float behind = Dot(somebody - place, away);
        return behind > 0 && behind < depth && std::abs(Dot(somebody - place, right)) < height * HalfWidth;
    });
}

void BuildingRig::Configure(PicturePtr picture, std::shared_ptr<TintBlock> ownerColors, float height)
{
    _puppet->Wear({.Front = std::move(picture)}, std::move(ownerColors));
    Object().Get<SpriteRenderer>()->Height = height;
}

void BuildingRig::DropIn()
{
    _fall = 1;
    Object().SetLocalPosition({0, DropHeight, 0});
}

void BuildingRig::FinishBuildingEffect()
{
    RestIn(Motions::Stand);
    Play(Motions::Bounce);
}

void BuildingRig::StartUpgradeEffect()
{
    Play(Motions::Bounce);
    _bursts->Play(Burst::Star, Object().Position() + Vector3{0, 1.2f, 0});
}

void BuildingRig::Play(const PuppetMotion& motion)
{
    _puppet->Speed = 1;
    _puppet->Play(motion);
}

void BuildingRig::RestIn(const PuppetMotion& motion, float speed)
{
    const bool rests = _puppet->Motion() == _rest;
    _rest = &motion;
    _restSpeed = speed;
    if (rests)
        Rest();
}

float BuildingRig::FrameTime() const
{
    return _clock->FrameTime();
}

void BuildingRig::Rest()
{
    _puppet->Speed = _restSpeed;
    _puppet->Continue(*_rest);
}

void BuildingRig::Update()
{
    _nextLook -= FrameTime();
    if (_nextLook <= 0) {
        _isSeeThrough = _crowd && HidesSomebody();
        _nextLook = SecondsBetweenLooks;
    }
    const float fading = FrameTime() / SecondsToFade;
    _puppet->Opacity = std::clamp(_puppet->Opacity + (_isSeeThrough ? -fading : fading), SeeThrough, 1.0f);
    if (_fall > 0) {
        _fall = std::max(0.0f, _fall - FrameTime() / DropSeconds);
        Object().SetLocalPosition({0, DropHeight * _fall, 0});
        if (_fall <= 0)
            Play(Motions::Land);
    } else if (!_puppet->Motion() || (_puppet->Motion() != _rest && _puppet->IsFinished())) {
        Rest();
    }
}

/*
 * Moves a building between a resting motion, which lasts, and others that play once over it.
 * Update first brings the body down, then returns it to rest whenever such a motion has finished.
 * Derived rigs mostly just choose the rest.
 */
#include "stage/rigs/BuildingRig.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "stage/effects/ArenaBursts.h"

#include <algorithm>

namespace
{
constexpr float DropHeight = 10;
constexpr float DropSeconds = 0.5f;
} // namespace

void BuildingRig::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _bursts = &services.Get<ArenaBursts>();
    _puppet = Object().Get<Puppet>();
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
    // The rest may have left a slow pace behind, such as 0.1.
    _puppet->Speed = 1;
    _puppet->Play(motion);
}

void BuildingRig::RestIn(const PuppetMotion& motion, float speed)
{
    // Asked before _rest changes: a body at rest changes over at once, any other finishes its
    // motion first.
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
    if (_fall > 0) {
        // A frame of 0.05 seconds takes off 0.1, so the body comes down from 10 to 9.
        _fall = std::max(0.0f, _fall - FrameTime() / DropSeconds);
        Object().SetLocalPosition({0, DropHeight * _fall, 0});
        if (_fall <= 0)
            Play(Motions::Land);
    } else if (!_puppet->Motion() || (_puppet->Motion() != _rest && _puppet->IsFinished())) {
        Rest();
    }
}

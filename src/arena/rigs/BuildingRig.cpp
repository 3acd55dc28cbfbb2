/*
 * Moves and animates the body of a building. DropIn lifts it and Update lowers it evenly, plays
 * the landing once and from then on keeps it standing or rocking, whenever no other motion is
 * still running.
 */
#include "arena/rigs/BuildingRig.h"

#include "arena/rigs/Motions.h"
#include "base/Clock.h"
#include "engine/container/Container.h"

namespace
{
constexpr float DropHeight = 10;
constexpr float DropSeconds = 0.5f;
} // namespace

BuildingRig& AddBuildingBody(SceneObject& view, float feet)
{
    SceneObject& body = view.AddChild("Body");
    body.Add<SpriteRenderer>().Pivot.Y = feet;
    body.Add<Puppet>();
    return body.Add<BuildingRig>();
}

void BuildingRig::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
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

void BuildingRig::Play(const PuppetMotion& motion)
{
    _puppet->Play(motion);
}

void BuildingRig::SetBusy(bool isBusy)
{
    _isBusy = isBusy;
}

void BuildingRig::Update()
{
    if (_fall > 0) {
        // A frame of 0.1 seconds takes 0.2 off, so the height goes from 10 to 8. The clamp keeps
        // the body from sinking below its place.
        _fall = std::max(0.0f, _fall - _clock->FrameTime() / DropSeconds);
        Object().SetLocalPosition({0, DropHeight * _fall, 0});
        if (_fall <= 0)
            _puppet->Play(Motions::Land);
        return;
    }
    // Training counts as rest, so the end of work shows at once, while a bounce or wobble plays
    // out first.
    const bool isAtRest = !_puppet->Motion() || _puppet->IsFinished() || _puppet->Motion() == &Motions::Train;
    if (isAtRest)
        _puppet->Continue(_isBusy ? Motions::Train : Motions::Stand);
}

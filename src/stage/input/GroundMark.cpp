#include "stage/input/GroundMark.h"

#include "base/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"

#include <cmath>

namespace
{
constexpr float GrowingSpeed = 22;  // the share of what is left that comes in a second
constexpr float TowardsViewer = 45; // degrees: marks stand upright in the picture
constexpr int AboveOtherMarks = 10;
constexpr int BelowTexts = -10;
constexpr float BreathsPerSecond = 1.2f;
constexpr float Breath = 0.035f; // of its size
} // namespace

GroundMark& GroundMark::AddTo(SceneObject& parent, const std::string& pictureAddress, WorldLayer layer)
{
    return *parent
                .AddChild("GroundMark",
                          [&](SceneObject& object) {
                              object.SetLocalRotation(Quaternion::Euler({0, TowardsViewer, 0}));
                              object.SetLocalScale({0, 0, 0});
                              auto& art = object.Add<SpriteRenderer>(
                                  parent.Services().Get<Assets>().Get<Picture>(pictureAddress));
                              art.IsFlat = true;
                              art.Pivot = {0.5f, 0.5f};
                              art.Layer = layer;
                              art.Order = layer == WorldLayer::Marks ? AboveOtherMarks : BelowTexts;
                              object.Add<GroundMark>();
                          })
                .Get<GroundMark>();
}

void GroundMark::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _art = Object().Get<SpriteRenderer>();
}

void GroundMark::Show(const Vector3& place, float diameter)
{
    Object().SetPosition(place);
    _wanted = diameter;
}

void GroundMark::Update()
{
    if (_diameter == 0 && _wanted == 0)
        return;
    _diameter += (_wanted - _diameter) * (1 - std::exp(-GrowingSpeed * _clock->UnscaledFrameTime()));
    if (std::abs(_diameter - _wanted) < 0.01f)
        _diameter = _wanted;
    const auto moment = float(std::fmod(_clock->UnscaledTime() * BreathsPerSecond, 1.0));
    const float size = _diameter * (1 + Breath * std::sin(moment * 2 * Pi));
    Object().SetLocalScale({size, size, size});
}

/*
 * Moves, turns, scales or fades scene objects a little each frame, by the clock's unscaled time.
 * Most components keep their own progress and set scale or place from it, so a long frame skips
 * ahead without leaving a lasting error. ScaleIn and Entrance start over each time they are shown,
 * Stamp plays once, and Breathing keeps no progress at all.
 */
#include "look/motion/UIAnimators.h"

#include "base/Clock.h"
#include "base/Ease.h"
#include "engine/container/Container.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "look/Build.h"

#include <numbers>

namespace
{
void SetScale(SceneObject& object, float scale)
{
    object.SetLocalScale({scale, scale, scale});
}
} // namespace

void SimpleUITransformBouncer::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void SimpleUITransformBouncer::Awake()
{
    // Read once; Update sets the position from it each frame, so a move made by other code later
    // is overwritten.
    _start = Object().LocalPosition();
}

void SimpleUITransformBouncer::Update()
{
    const float step = _clock->UnscaledFrameTime() * Speed;
    // The clamp makes the way land exactly on 0 or 1, which the comparison for turning back
    // depends on.
    _way = std::clamp(_way + (_isReturning ? -step : step), 0.0f, 1.0f);
    if (_way == (_isReturning ? 0.0f : 1.0f))
        _isReturning = !_isReturning;
    Object().SetLocalPosition(_start + Vector3(Direction * (EaseInOutSine(_way) * Amplitude)));
}

void SimpleUITransformRotator::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void SimpleUITransformRotator::Start()
{
    if (!Transform)
        Transform = &Object();
    _euler = Transform->LocalRotation().EulerAngles();
}

void SimpleUITransformRotator::Update()
{
    _euler.Z += Speed * _clock->UnscaledFrameTime();
    Transform->SetLocalRotation(Quaternion::Euler(_euler.X, _euler.Y, _euler.Z));
}

UIRect& AddRays(SceneObject& parent, float size)
{
    Image& rays = AddPicture(parent, "Rays", "Pictures/hud/rays", {size, size});
    rays.Object().Add<SimpleUITransformRotator>().Speed = 18;
    return rays.Rect();
}

void UIAnimatorScaleIn::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void UIAnimatorScaleIn::OnEnable()
{
    // Only the scale is set here; OnDisable has already put the progress back to 0.
    SetScale(Object(), 0.00001f);
}

void UIAnimatorScaleIn::Update()
{
    if (_progress >= 1)
        return;
    _progress = std::min(1.0f, _progress + _clock->UnscaledFrameTime() / AnimSeconds);
    SetScale(Object(), _progress);
}

void Stamp::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Stamp::Awake()
{
    SetScale(Object(), 0);
}

void Stamp::Update()
{
    constexpr float start = 0.9f, seconds = 0.2f, highest = 4;
    const float before = _seconds;
    // Capped at 0.05 s a frame, so that one long frame can't swallow the whole fall of 0.2 s.
    _seconds += std::min(_clock->UnscaledFrameTime(), seconds / 4); // the first frames may be long
    // Testing the time before this frame lets the frame that crosses the end through, which sets
    // scale 1 and plays the thud. The next one returns here.
    if (_seconds < start || before >= start + seconds)
        return;
    const float progress = std::min((_seconds - start) / seconds, 1.0f);
    // Falls faster and faster: halfway in time the scale is still 4 - 3 * 0.25 = 3.25.
    SetScale(Object(), highest + (1 - highest) * progress * progress);
    if (progress == 1)
        PlaySound(Object(), "place");
}

void Entrance::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _group = Object().Get<CanvasGroup>();
    if (!_group)
        _group = &Object().Add<CanvasGroup>();
}

void Entrance::OnEnable()
{
    _seconds = 0;
    Show(0);
}

void Entrance::Update()
{
    if (_seconds >= Seconds)
        return;
    _seconds += std::min(_clock->UnscaledFrameTime(), Seconds / 3); // the first frame may be long
    Show(EaseOutSine(std::min(_seconds / Seconds, 1.0f)));
}

void Entrance::Show(float progress)
{
    // Fully opaque from a progress of 0.625.
    _group->Alpha = std::min(1.0f, progress * 1.6f); // opaque early: clear windows show their seams
    SetScale(Object(), Scale + (1 - Scale) * progress);
    const Vector2 moved = From * (1 - progress);
    // Adds only the change in offset, so a place that other code sets meanwhile is kept. From 40
    // aside, progress 0 adds 40, progress 0.5 takes back 20 and progress 1 the rest. OnDisable
    // shows progress 1 so that no offset is left behind for the next time.
    Rect().SetAnchoredPosition(Rect().AnchoredPosition() + moved - _moved);
    _moved = moved;
}

void AddScreenEntrance(SceneObject& screen, bool fromRight)
{
    screen.AddWith<Entrance>([fromRight](Entrance& entrance) {
        entrance.Seconds = 0.2f;
        entrance.Scale = 1;
        entrance.From = {fromRight ? 40.0f : -40.0f, 0};
    });
}

void Breathing::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Breathing::Update()
{
    constexpr double seconds = 1.6, depth = 0.03, atOnce = 3, untilNext = 6; // between them the screen can rest
    // A round is 9 breaths of 1.6 s, 14.4 s in all. The count stops at 3 for the last 6, where the
    // cosine is 1 and the scale exactly 1. As the time is the clock's own, all that breathe do so
    // in step.
    const double breaths = std::min(std::fmod(_clock->UnscaledTime() / seconds, atOnce + untilNext), atOnce);
    SetScale(Object(), float(1 + depth * (0.5 - 0.5 * std::cos(breaths * 2 * std::numbers::pi))));
}

void Breathing::OnDisable()
{
    SetScale(Object(), 1);
}

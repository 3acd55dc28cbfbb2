/*
 * Shows a rim and a shrinking disc where an ability was ordered, until the order's frame comes.
 * Configure must follow creation, as it sets the order number, radius and colours that Update
 * works with. Update asks the sim client for the frame of the order in each picture, plays the
 * strike effect shortly before it, and removes the object at the end or on refusal.
 */
#include "arena/effects/ArenaScheduledGorvaldAbilityVisual.h"

#include "arena/commands/IArenaSimClient.h"
#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ArenaFeedback.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"

namespace
{
constexpr float CountdownSeconds = 0.5f;  // at least
constexpr float HeadStartSeconds = 0.35f; // of the strike before the end of the countdown
constexpr float RimWidth = 0.08f;
} // namespace

Template ArenaScheduledGorvaldAbilityVisualTemplate()
{
    return {"AbilityOrder", [](SceneObject& object) {
                object.Add<ArenaScheduledGorvaldAbilityVisual>();
                object.Add<RingRenderer>(1.0f, Colors::White, RimWidth);
                object.AddChild("Countdown").Add<RingRenderer>(1.0f, Colors::White, 0.0f);
            }};
}

void ArenaScheduledGorvaldAbilityVisual::Inject(Container& services)
{
    _simClient = &services.Get<IArenaSimClient>();
    _effects = &services.Get<ArenaEffects>();
    _feedback = &services.Get<ArenaFeedback>();
    _clock = &services.Get<Clock>();
}

void ArenaScheduledGorvaldAbilityVisual::Configure(const std::string& abilityId, float radius, int order)
{
    // May be null: the rings are then white and no strike effect is played, but the countdown runs
    // all the same.
    _look = _effects->GorvaldAbilityEffects.TryGet(abilityId);
    const Color color = _look ? _look->Color : Colors::White;
    _order = order;
    _radius = radius;
    _timer = CountdownSeconds;
    auto& rim = *Object().Get<RingRenderer>();
    rim.Radius = radius;
    rim.Tint = color;
    auto& disc = *Object().Find("Countdown")->Get<RingRenderer>();
    disc.Radius = radius;
    disc.Tint = color.WithAlpha(0.4f);
}

float ArenaScheduledGorvaldAbilityVisual::SecondsUntil(std::int64_t frame) const
{
    // With steps of 0.1 s, frame 45 seen from frame 42 is 0.3 s away; a frame already past gives a
    // negative time.
    return float(frame - _simClient->CurrentFrame().Value()) * _simClient->FrameStepSeconds().ToFloat();
}

void ArenaScheduledGorvaldAbilityVisual::Update()
{
    const std::optional<std::int64_t> frame = _simClient->FrameOfOrder(_order);
    // Only a refused order has frame 0. An empty optional does not equal 0, so an order still
    // without an answer goes on waiting.
    if (frame == 0)
        return Object().Destroy();
    // The timer never falls below the time left until the frame, and may rise to it: 0.8 s to go
    // lifts 0.5 to 0.8. Without a frame it stops at the head start, so the visual neither strikes
    // nor ends before the answer.
    _timer = std::max(_timer - _clock->FrameTime(), frame ? SecondsUntil(*frame) : HeadStartSeconds);
    // The flag keeps the strike to one, since the timer stays below the head start in the pictures
    // that follow.
    if (frame && !_hasStruck && _timer <= HeadStartSeconds) {
        _hasStruck = true;
        if (_look)
            _feedback->Play(*_look, {Object().Position(), _radius});
    }
    if (_timer <= 0)
        return Object().Destroy();
    float& left = Object().Find("Countdown")->Get<RingRenderer>()->Radius;
    // Taking the smaller value lets the disc only shrink, even when the timer rises. At 0.35 s of
    // 0.5 it has 0.7 of the radius.
    left = std::min(left, _radius * _timer / CountdownSeconds);
}

#include "arena/effects/ArenaScheduledGorvaldAbilityVisual.h"

#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ArenaFeedback.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"

namespace
{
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
    _effects = &services.Get<ArenaEffects>();
    _feedback = &services.Get<ArenaFeedback>();
    _clock = &services.Get<Clock>();
}

void ArenaScheduledGorvaldAbilityVisual::Configure(const std::string& abilityId, float radius, float seconds)
{
    _look = _effects->GorvaldAbilityEffects.TryGet(abilityId);
    const Color color = _look ? _look->Color : Colors::White;
    _radius = radius;
    _seconds = _timer = seconds;
    auto& rim = *Object().Get<RingRenderer>();
    rim.Radius = radius;
    rim.Tint = color;
    Object().Find("Countdown")->Get<RingRenderer>()->Tint = color.WithAlpha(0.4f);
}

void ArenaScheduledGorvaldAbilityVisual::Update()
{
    _timer -= _clock->FrameTime();
    if (!_hasStruck && _timer <= HeadStartSeconds) {
        _hasStruck = true;
        if (_look)
            _feedback->Play(*_look, {Object().Position(), _radius});
    }
    if (_timer <= 0)
        return Object().Destroy();
    Object().Find("Countdown")->Get<RingRenderer>()->Radius = _radius * _timer / _seconds;
}

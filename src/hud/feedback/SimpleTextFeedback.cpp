#include "hud/feedback/SimpleTextFeedback.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/TextRenderer.h"

namespace
{
constexpr float RisePerSecond = 0.2f;
constexpr float FadeSeconds = 0.4f;
} // namespace

void SimpleTextFeedback::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void SimpleTextFeedback::Show(const std::string& words, float seconds)
{
    Object().SetPosition(Origin);
    Words->Set(words);
    Words->Tint = Colors::White;
    _secondsLeft = seconds;
    Object().SetActive(true);
}

void SimpleTextFeedback::Update()
{
    const float passed = _clock->FrameTime();
    _secondsLeft -= passed;
    if (Area == 0)
        Object().SetLocalPosition(Object().LocalPosition() + Vector3{0, RisePerSecond * passed, 0});
    Words->Tint.A = std::clamp(_secondsLeft / FadeSeconds, 0.0f, 1.0f);
    if (_secondsLeft <= 0)
        OnExpired.Publish(*this);
}

Template SimpleTextFeedbackTemplate()
{
    return {"Text", [](SceneObject& object) {
                auto& words = object.Add<TextRenderer>("", TextStyle{.Size = 0.42f, .Bold = true});
                object.Add<SimpleTextFeedback>().Words = &words;
                object.SetActive(false);
            }};
}

#include "hud/parts/HudHint.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/parts/HudParts.h"

namespace
{
constexpr float ShownSeconds = 3.5f;
constexpr float FadeSeconds = 0.3f;
} // namespace

void HudHint::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void HudHint::Show(const std::string& words)
{
    Words->Set(words);
    Group->Alpha = 1;
    _secondsLeft = ShownSeconds;
    Object().SetActive(true);
}

void HudHint::Remind(const std::string& words)
{
    if (!Object().IsSwitchedOn() || Words->Get() == words)
        Show(words);
}

void HudHint::Hide()
{
    Object().SetActive(false);
}

void HudHint::Update()
{
    _secondsLeft -= _clock->UnscaledFrameTime();
    Group->Alpha = std::clamp(_secondsLeft / FadeSeconds, 0.0f, 1.0f);
    if (_secondsLeft <= 0)
        Hide();
}

HudHint& AddHudHint(SceneObject& canvas)
{
    SceneObject& object = canvas.AddChild("Hint");
    object.Rect()->Place(Anchor::Upper, {-48, -8}, {700, 60}); // between energy and clock
    CanvasGroup& group = object.Add<CanvasGroup>();
    AddSheet(object, "Sheet", "Pictures/panels/panel_dark");
    Text& words = AddWords(object, "Words", "", 24, HudLook::Paper);
    words.Rect().Fill(20, 20, 4, 0);
    HudHint& hint = object.AddWith<HudHint>([&](HudHint& made) {
        made.Words = &words;
        made.Group = &group;
    });
    object.SetActive(false);
    return hint;
}

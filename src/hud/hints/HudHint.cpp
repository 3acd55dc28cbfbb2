#include "hud/hints/HudHint.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/parts/HudParts.h"

namespace
{
constexpr float Height = 60;
constexpr float BesideEnergy = 200;
constexpr float BesideClock = 296;
constexpr float Margin = 20;
constexpr float FaceWidth = 56;
constexpr float ShownSeconds = 3.5f;
constexpr float FadeSeconds = 0.3f;
} // namespace

void HudHint::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void HudHint::Show(const std::string& words, PicturePtr speaker)
{
    const float left = speaker ? FaceWidth + Margin : Margin;
    Speaker->Object().SetActive(speaker != nullptr);
    Speaker->Picture = std::move(speaker);
    Words->Set(words);
    Words->Rect().Fill(left, Margin, 4, 0);
    const float widest = Object().Parent()->Rect()->Size().X - BesideEnergy - BesideClock;
    Rect().SetWidth(std::min(widest, left + Words->PreferredSize(0) + Margin));
    Group->Alpha = 1;
    _secondsLeft = ShownSeconds;
    Object().SetActive(true);
}

bool HudHint::Remind(const std::string& words)
{
    if (Object().IsSwitchedOn() && Words->Get() != words)
        return false;
    Show(words);
    return true;
}

void HudHint::Withdraw(const std::string& words)
{
    if (Words->Get() == words)
        Hide();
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
    object.Rect()->Place(Anchor::UpperLeft, {BesideEnergy, -6}, {0, Height});
    CanvasGroup& group = object.Add<CanvasGroup>();
    AddSheet(object, "Sheet", "Pictures/panels/panel_dark");
    Text& words = AddWords(object, "Words", "", 24, HudLook::Paper);
    Image& speaker = AddPicture(object, "Speaker", PicturePtr(), {});
    speaker.Rect().Place(Anchor::Left, {12, 2}, {FaceWidth, FaceWidth});
    HudHint& hint = object.AddWith<HudHint>([&](HudHint& made) {
        made.Words = &words;
        made.Speaker = &speaker;
        made.Group = &group;
    });
    object.SetActive(false);
    return hint;
}

#include "look/tooltips/WhyLocked.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/framework/SafeAreaController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/SubCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/ModalUI.h"

namespace
{
constexpr const char* NoteName = "Note";
constexpr float MostWidth = 420;
constexpr Vector2 Border{24, 18};
constexpr int AboveAllWindows = 1000;

// Lies above the button that it is about, wholly on the screen. It goes by itself, and sooner with the button, or when
// a window opens above both.
class PassingNote final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Handle<const Button> About; // set by the template, like what follows
    Text* Words = nullptr;
    float SecondsLeft = 0;

    void Inject(Container& services) override
    {
        _clock = &services.Get<Clock>();
        _windows = services.Find<ModalUI>();
        _windowsBefore = CountWindows();
    }
    void Awake() override { Arrange(); }
    // Each time anew: a screen that is just being built has no places yet.
    void LateUpdate() override
    {
        SecondsLeft -= _clock->UnscaledFrameTime();
        if (SecondsLeft < 0 || !About || !About->IsActive() || CountWindows() > _windowsBefore)
            return Object().Destroy();
        Arrange();
    }

private:
    int CountWindows() const { return _windows ? _windows->ModalCount() : 0; }
    void Arrange()
    {
        const float width = std::min(MostWidth, Words->PreferredSize(0) + 2);
        Words->Rect().SetSize({width, 100});
        const Vector2 words{width, Words->Size().Y}, size = words + Border * 2;
        Words->Rect().SetSize(words).SetAnchoredPosition({0, 3}); // the sheet is thicker below
        Rect().SetSize(size);

        const SceneObject& screen = *Object().Parent();
        const Rectangle free = screen.Rect()->Area().Inset(Look::Margin), pressed = About->Rect().Area();
        const Vector2 top = screen.ToLocal(About->Object().ToWorld().Point(Vector3(pressed.At({0.5f, 1})))).Flat();
        Object().SetLocalPosition(Vector3(Vector2{std::clamp(top.X, free.X + size.X / 2, free.Right() - size.X / 2),
                                                  std::min(top.Y + Look::Gap + size.Y / 2, free.Top() - size.Y / 2)}));
    }

    const Clock* _clock = nullptr;
    const ModalUI* _windows = nullptr; // missing where none can open
    int _windowsBefore = 0;
};
} // namespace

void ShowNoteAbove(const Button& button, const std::string& words, float seconds)
{
    const auto* safe = button.Object().GetAbove<SafeAreaController>();
    SceneObject& screen = safe ? safe->Object() : button.Object().GetAbove<ScreenCanvas>()->Object();
    if (SceneObject* before = screen.Find(NoteName))
        before->Destroy();
    SceneObject& note = AddPanel(screen, NoteName, {}, Sheet::Dark);
    note.Get<Image>()->TakesHits = false; // what lies below can be pressed meanwhile
    Text& text = AddWords(note, "Words", words, 22, Look::Paper);
    text.Shrinks = false;
    text.Style.HasTags = false; // it may name another player
    note.Add<SubCanvas>().SortingOrder = AboveAllWindows;
    note.AddWith<PassingNote>([&](PassingNote& made) {
        made.About = button;
        made.Words = &text;
        made.SecondsLeft = seconds;
    });
}

void SayWhyLocked(Button& button, std::function<std::string()> why)
{
    button.OnRefused.Subscribe([&button, why = std::move(why)] {
        if (const std::string words = why(); !words.empty())
            ShowNoteAbove(button, words);
    });
}

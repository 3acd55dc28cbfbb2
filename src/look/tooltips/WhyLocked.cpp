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

namespace
{
constexpr const char* NoteName = "Note";
constexpr float MostWidth = 420;
constexpr Vector2 Border{24, 18};
constexpr int AboveAllWindows = 1000;

// Goes by itself.
class PassingNote final : public Component
{
public:
    float SecondsLeft = 0; // set by the template

    void Inject(Container& services) override { _clock = &services.Get<Clock>(); }
    void Update() override
    {
        SecondsLeft -= _clock->UnscaledFrameTime();
        if (SecondsLeft < 0)
            Object().Destroy();
    }

private:
    const Clock* _clock = nullptr;
};

// Wholly on the screen, wherever the button lies.
void Place(UIRect& note, const UIRect& button, const UIRect& screen)
{
    const Vector2 size = note.Size();
    const Rectangle free = screen.Area().Inset(Look::Margin);
    const Rectangle pressed = button.Area();
    const Vector2 top = note.Object()
                            .Parent()
                            ->ToLocal(button.Object().ToWorld().Point(
                                Vector3(Vector2{pressed.X + pressed.Width / 2, pressed.Upper().Y})))
                            .Flat();
    note.Object().SetLocalPosition(
        Vector3(Vector2{std::clamp(top.X, free.X + size.X / 2, free.Upper().X - size.X / 2),
                        std::min(top.Y + Look::Gap + size.Y / 2, free.Upper().Y - size.Y / 2)}));
}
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
    const float width = std::min(MostWidth, text.PreferredSize(0) + 2);
    text.Rect().SetSize({width, 100});
    const Vector2 size{width, text.Size().Y};
    text.Rect().SetSize(size).SetAnchoredPosition({0, 3}); // the sheet is thicker below
    note.Rect()->SetSize(size + Border * 2);
    note.Add<SubCanvas>().SortingOrder = AboveAllWindows;
    Place(*note.Rect(), button.Rect(), *screen.Rect());
    note.AddWith<PassingNote>([seconds](PassingNote& made) { made.SecondsLeft = seconds; });
}

void SayWhyLocked(Button& button, std::function<std::string()> why)
{
    button.OnRefused.Subscribe([&button, why = std::move(why)] {
        if (const std::string words = why(); !words.empty())
            ShowNoteAbove(button, words);
    });
}

#include "arena/input/DragSign.h"

#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

namespace
{
constexpr int AboveTheInterface = 10;
constexpr float Height = 44;
constexpr float TopBar = 72;     // the interface has its chips and hints there
constexpr float Margin = 18;     // on both sides of the words
constexpr float AboveThumb = 62; // points from the spot that it touches
constexpr float AboveMouse = 34;
constexpr Color Possible = Color::Hex(0x38284a);
constexpr Color Impossible = Color::Hex(0xd1352b);
} // namespace

DragSign& DragSign::AddTo(Scene& scene)
{
    SceneObject& canvas = AddScreenCanvas(scene, "DragSign", AboveTheInterface).Object();
    SceneObject& sign = canvas.AddChild("Sign", [](SceneObject& object) {
        AddSheet(object, "Sheet", "Pictures/panels/chip");
        Text& words = AddWords(object, "Words", "");
        words.Shrinks = words.Wraps = false;
        words.Rect().Fill();
        object.Add<DragSign>();
    });
    sign.SetActive(false);
    return *sign.Get<DragSign>();
}

void DragSign::Inject(Container& services)
{
    _input = &services.Get<Input>();
    _screen = &services.Get<Screen>();
    _words = Object().GetBelow<Text>(true);
}

void DragSign::Show(Vector2 finger, const std::string& words, bool isPossible)
{
    Object().SetActive(true);
    _words->Set(words);
    _words->Style.Color = isPossible ? Possible : Impossible;
    UIRect& rect = *Object().Rect();
    rect.SetSizeDelta({_words->Size().X + 2 * Margin, Height});

    // Above the finger; where the battlefield ends there, on the side that has more room.
    const float scale = Object().GetAbove<ScreenCanvas>()->ScaleFactor();
    const Vector2 half = rect.Size() * (0.5f * scale);
    const float away = (_input->Touches().empty() ? AboveMouse : AboveThumb) * _screen->PixelsPerPoint;
    const Rectangle safe = _screen->SafeArea();
    Vector2 place = finger + Vector2{0, away + half.Y};
    if (place.Y + half.Y > safe.Top() - TopBar * scale)
        place = finger + Vector2{(finger.X < safe.Center().X ? 1 : -1) * (away + half.X), 0};
    place.X = std::clamp(place.X, safe.X + half.X, std::max(safe.X + half.X, safe.Right() - half.X));
    Object().SetPosition({place.X, place.Y, 0});
}

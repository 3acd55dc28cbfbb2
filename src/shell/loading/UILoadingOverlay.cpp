#include "shell/loading/UILoadingOverlay.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/container/Container.h"
#include "engine/loop/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/motion/SimpleScalingImageProgressBar.h"

#include <cmath>

namespace
{
constexpr int AboveEverything = 1000;
constexpr float LeavingSeconds = 0.75f;
constexpr float FadingSeconds = 0.3f;     // at their end
constexpr float LongestFrame = 1 / 20.0f; // the first frames are long, and must not swallow the fading
constexpr float BarPerSecond = 3;
constexpr Vector2 BarSize{600, 34};
constexpr float BarHeight = 20;      // above the lower edge
constexpr float AroundProblem = 164; // its words, with the button below them
constexpr float HopHeight = 26;
constexpr float HopsPerSecond = 2.5f;
} // namespace

void UILoadingOverlay::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _progress = &services.Get<ReadOnlyReactiveProperty<float>>("loading_progress");
}

void UILoadingOverlay::Show(const Destination& destination, float share)
{
    if (!Object().IsSwitchedOn() || _isLeaving)
        _shown = 0;
    _from = _shown;
    _to = _from + (1 - _from) * share;
    _isLeaving = false;
    _secondsOfLeaving = 0;
    Group->Alpha = 1;

    const bool isHome = destination.Name.empty();
    if (!_home)
        _home = FindHomePicture();
    Picture->Picture = destination.Picture ? destination.Picture : _home;
    Wordmark->Object().SetActive(isHome);
    Ribbon->Object().SetActive(!isHome);
    Name->Set(destination.Name);
    Problem->SetActive(false);
    BarPlace->SetActive(true);
    FillScreen();
    MoveBar(0);
    Object().SetActive(true);
}

// Without it the game starts all the same.
PicturePtr UILoadingOverlay::FindHomePicture() const
{
    try {
        return FindPicture(Object(), "Pictures/title");
    } catch (const std::exception& problem) {
        Log::Exception(problem);
        return nullptr;
    }
}

void UILoadingOverlay::Hide()
{
    _isLeaving = true;
}

void UILoadingOverlay::ShowProblem(const std::string& words, const std::string& why)
{
    Show({}, 1);
    BarPlace->SetActive(false);
    Problem->SetActive(true);
    ProblemWords->Set("<size=30>" + words + "</size>\n" + why);
    Problem->Rect()->SetHeight(ProblemWords->Size().Y + AroundProblem);
}

void UILoadingOverlay::Update()
{
    const float seconds = std::min(_clock->UnscaledFrameTime(), LongestFrame);
    FillScreen();
    MoveBar(seconds);
    if (_isLeaving)
        Leave(seconds);
}

// Whatever the screen's shape, the picture is not stretched; its lower edge stays, where everybody stands.
void UILoadingOverlay::FillScreen() const
{
    const Vector2 screen = Rect().Size(), size = Picture->Picture ? Picture->Picture->Size() : screen;
    Picture->Rect().SetSize(size * std::max(screen.X / size.X, screen.Y / size.Y));
}

void UILoadingOverlay::MoveBar(float seconds)
{
    const float target = _isLeaving ? 1 : _from + (_to - _from) * _progress->Value();
    _shown = std::max(_shown, MoveTowards(_shown, target, BarPerSecond * seconds));
    Bar->SetProgress(_shown);

    const float hop = _shown < 1 ? 0 : std::abs(std::sin(_secondsOfLeaving * HopsPerSecond * float(M_PI)));
    Runner->Rect().SetAnchor({_shown, 1}).SetAnchoredPosition({0, hop * HopHeight - 8});
}

void UILoadingOverlay::Leave(float seconds)
{
    _secondsOfLeaving += seconds;
    Group->Alpha = std::min((LeavingSeconds - _secondsOfLeaving) / FadingSeconds, 1.0f);
    if (Group->Alpha <= 0)
        Object().SetActive(false);
}

void UILoadingOverlay::OnPointerDown(const PointerEvent&)
{
    if (_isLeaving)
        Object().SetActive(false);
}

static void AddBar(SceneObject& canvas, UILoadingOverlay& overlay)
{
    Image& back = AddSheet(canvas, "Bar", "Pictures/panels/bar_back");
    back.Rect().Place(Anchor::Lower, {0, BarHeight}, BarSize);
    SceneObject& inside = back.Object().AddChild("Inside");
    inside.NeedRect().Fill(6);
    Image& fill = AddSheet(inside, "Fill", "Pictures/panels/bar_fill");
    fill.Tint = Look::Gold;
    fill.Rect().Fill();
    overlay.Bar = &fill.Object().Add<SimpleScalingImageProgressBar>();
    overlay.Runner = &AddPicture(inside, "Runner", "SlugIcons/slug_dotling", {76, 76});
    overlay.Runner->Rect().SetPivot(Anchor::Lower);
    overlay.BarPlace = &back.Object();
}

// Beside the hero, who stands in the middle. There is nothing else left to do than to end the game.
static void AddProblem(SceneObject& canvas, UILoadingOverlay& overlay)
{
    SceneObject& place = AddSafeArea(canvas).AddChild("Problem");
    overlay.Problem = &place;
    place.Rect()->Place(Anchor::LowerRight, {-Look::Margin, Look::Margin}, {440, 300});
    AddSheet(place, "Sheet", "Pictures/panels/panel");
    overlay.ProblemWords = &AddParagraph(place, "Words", "", 384);
    overlay.ProblemWords->Rect().Fill(28, 28, 136, 24);
    Engine& game = canvas.Services().Get<Engine>();
    AddButton(place, "Close", Plate::Green, "Close", [&game] { game.Quit(); })
        .Rect()
        .Place(Anchor::LowerRight, {-24, 28}, {200, 96});
}

static void BuildOverlay(SceneObject& canvas)
{
    auto& overlay = canvas.Add<UILoadingOverlay>();
    overlay.Group = &canvas.Add<CanvasGroup>();
    overlay.Picture = &AddPicture(canvas, "Picture", PicturePtr(), {});
    overlay.Picture->Rect().SetAnchor(Anchor::Lower).SetPivot(Anchor::Lower).SetAnchoredPosition({});
    overlay.Picture->TakesHits = true; // nobody presses what he can't see
    overlay.Wordmark = &AddPicture(canvas, "Wordmark", "Pictures/wordmark", {});
    overlay.Wordmark->Rect().Place(Anchor::Upper, {0, -40}, {748, 188});

    overlay.Ribbon = &AddSheet(canvas, "Ribbon", "Pictures/panels/title");
    overlay.Ribbon->Rect().Place(Anchor::Lower, {0, 84}, {640, 116});
    overlay.Name = &AddWords(overlay.Ribbon->Object(), "Name", "", 52, Look::Paper);
    overlay.Name->Rect().Fill(70, 70, 22, 8);
    AddBar(canvas, overlay);

    AddProblem(canvas, overlay);
    canvas.SetActive(false);
}

UILoadingOverlay& AddUILoadingOverlay(Scene& app)
{
    SceneObject& canvas = app.AddObject("Loading", [](SceneObject& object) {
        object.Add<ScreenCanvas>().SortingOrder = AboveEverything;
        BuildOverlay(object);
    });
    return *canvas.Get<UILoadingOverlay>();
}

/*
 * Shows the lines of a story on a small plate over the battle. Arrange turns the script into
 * calls, and Perform fills the plate for one call, sizes it and returns the wait for its reading
 * time. Showing and hiding go through one flag: Perform sets it, End clears it, and Update fades
 * the group towards it. Because of the fade the object stays active for a while after End.
 */
#include "shell/stories/UICombatPopup.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "reactive/FrameWaits.h"
#include "shell/stories/Speaker.h"

namespace
{
constexpr int AboveTheHud = 5;
constexpr float PlateHeight = 102, SecondLine = 34;
constexpr float AboveWords = 40;
constexpr float NarrowestPlate = 354, WidestPlate = 606;
constexpr float PortraitSize = 108;
constexpr float BesidePortrait = PortraitSize + 10, BesideWords = 28;
constexpr float FadesPerSecond = 5;
constexpr double LeastMilliseconds = 1600, MillisecondsPerLetter = 45; // that a line stays
} // namespace

void UICombatPopup::Inject(Container& services)
{
    _services = &services;
    _frames = &services.Get<FrameWaits>();
    _clock = &services.Get<Clock>();
}

std::vector<Data::StoryStep> UICombatPopup::Arrange(const std::vector<Data::StoryStep>& steps)
{
    std::vector<Data::StoryStep> calls;
    // Entering and leaving are dropped and don't break a row: if A speaks, leaves and speaks
    // again, that is one call of two lines. A line by B between them makes three calls.
    for (const Data::StoryStep& step : steps)
        if (step.Kind != Data::StoryStep::Kind::Says)
            continue;
        else if (calls.empty() || calls.back().Who != step.Who)
            calls.push_back(step);
        else
            calls.back().Words += "\n" + step.Words;
    return calls;
}

Task<> UICombatPopup::Perform(const Data::StoryStep& step, CancelToken token)
{
    const Speaker speaker = FindSpeaker(*_services, step.Who);
    Portrait->Picture = speaker.Quiet;
    Name->Set(speaker.Name);
    Words->Set(step.Words);
    const float line = std::max(Name->PreferredSize(0), Words->PreferredSize(0));
    const auto lines = 1 + std::ranges::count(step.Words, '\n');
    // The wider of name and words decides: 300 gives 118 + 300 + 28 = 446, while 100 would give
    // 246 and is raised to 354. Three lines make the plate 102 + 2 * 34 = 170 high.
    Plate->SetSizeDelta({std::clamp(BesidePortrait + line + BesideWords, NarrowestPlate, WidestPlate),
                         PlateHeight + SecondLine * float(lines - 1)});
    _isShown = true;
    Object().SetActive(true);
    // Two lines of 40 bytes together stay 2 * 1600 + 40 * 45 = 5000 ms.
    return _frames->Delay(LeastMilliseconds * double(lines) + MillisecondsPerLetter * double(step.Words.size()),
                          DelayClock::Game, token);
}

void UICombatPopup::Update()
{
    // A full fade takes a fifth of a second. A call that comes during the fading out turns it
    // round from the alpha reached.
    Group->Alpha = MoveTowards(Group->Alpha, _isShown ? 1 : 0, FadesPerSecond * _clock->UnscaledFrameTime());
    // Switched off only when nothing is visible any more, as the fade needs Update to run.
    if (!_isShown && Group->Alpha <= 0)
        Object().SetActive(false);
}

static void BuildPopup(SceneObject& canvas)
{
    auto& popup = canvas.Add<UICombatPopup>();
    popup.Group = &canvas.Add<CanvasGroup>();
    popup.Group->Alpha = 0;
    SceneObject& plate = AddSafeArea(canvas).AddChild("Call");
    plate.Rect()->Place(Anchor::UpperLeft, {}, {WidestPlate, PlateHeight}); // moved by the battle's interface
    // The sheet begins at the middle of the round portrait, which so stands out over its left
    // edge.
    AddSheet(plate, "Sheet", "Pictures/panels/panel").Rect().Fill(PortraitSize / 2, 0, 0, 0);
    popup.Plate = plate.Rect();
    AddPicture(plate, "Round", "Pictures/panels/round", {})
        .Rect()
        .Place(Anchor::Left, {}, {PortraitSize, PortraitSize});
    popup.Portrait = &AddPicture(plate, "Portrait", PicturePtr(), {PortraitSize - 22, PortraitSize - 22});
    // 11 on each side centres the picture of 86 in the round of 108.
    popup.Portrait->Rect().Place(Anchor::Left, {11, 0}, {PortraitSize - 22, PortraitSize - 22});
    popup.Name = &AddWords(plate, "Name", "", 22, Look::Worse);
    popup.Name->Style.Alignment = TextAlignment::Left;
    // The name stretches with the plate. At a width of 354 it is 354 - 146 = 208 wide and its
    // middle is moved 45 to the right, so it reaches from 118 to 326, leaving 28 free.
    popup.Name->Rect()
        .SetPivot(Anchor::Upper)
        .SetAnchors({0, 1}, {1, 1})
        .SetAnchoredPosition({(BesidePortrait - BesideWords) / 2, -12})
        .SetSizeDelta({-BesidePortrait - BesideWords, 32});
    popup.Words = &AddWords(plate, "Words", "", 28);
    popup.Words->Style.Alignment = TextAlignment::Left;
    popup.Words->Rect().Fill(BesidePortrait, BesideWords, 16, AboveWords);
    canvas.SetActive(false);
}

UICombatPopup& AddUICombatPopup(Scene& game)
{
    SceneObject& canvas = game.AddObject("CombatStory", [](SceneObject& object) {
        object.Add<ScreenCanvas>().SortingOrder = AboveTheHud;
        BuildPopup(object);
    });
    return *canvas.Get<UICombatPopup>();
}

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
constexpr float PlateHeight = 102;
constexpr float NarrowestPlate = 300, WidestPlate = 552;
constexpr Vector2 BelowEnergy{128, -104}; // beside the towers' cards; no level has a nexus there
constexpr float PortraitSize = 108;
constexpr float BesidePortrait = PortraitSize / 2 + 10, BesideWords = 20;
constexpr float FadesPerSecond = 5;
constexpr double LeastMilliseconds = 1600, MillisecondsPerLetter = 45; // that a line stays
} // namespace

void UICombatPopup::Inject(Container& services)
{
    _services = &services;
    _frames = &services.Get<FrameWaits>();
    _clock = &services.Get<Clock>();
}

Task<> UICombatPopup::Perform(const Data::StoryStep& step, CancelToken token)
{
    if (step.Kind != Data::StoryStep::Kind::Says)
        return {};
    const Speaker speaker = FindSpeaker(*_services, step.Who);
    Portrait->Picture = speaker.Quiet;
    Name->Set(speaker.Name);
    Words->Set(step.Words);
    const float line = std::max(Name->PreferredSize(0), Words->PreferredSize(0));
    Plate->SetWidth(std::clamp(BesidePortrait + line + BesideWords, NarrowestPlate, WidestPlate));
    _isShown = true;
    Object().SetActive(true);
    return _frames->Delay(LeastMilliseconds + MillisecondsPerLetter * double(step.Words.size()), DelayClock::Game,
                          token);
}

void UICombatPopup::Update()
{
    Group->Alpha = MoveTowards(Group->Alpha, _isShown ? 1 : 0, FadesPerSecond * _clock->UnscaledFrameTime());
    if (!_isShown && Group->Alpha <= 0)
        Object().SetActive(false);
}

static void BuildPopup(SceneObject& canvas)
{
    auto& popup = canvas.Add<UICombatPopup>();
    popup.Group = &canvas.Add<CanvasGroup>();
    popup.Group->Alpha = 0;
    SceneObject& plate = AddSafeArea(canvas).AddChild("Call");
    plate.Rect()->Place(Anchor::UpperLeft, BelowEnergy + Vector2{PortraitSize / 2, 0}, {WidestPlate, PlateHeight});
    AddSheet(plate, "Sheet", "Pictures/panels/panel");
    popup.Plate = plate.Rect();
    AddPicture(plate, "Round", "Pictures/panels/round", {})
        .Rect()
        .SetAnchor(Anchor::Left)
        .SetAnchoredPosition({})
        .SetSizeDelta({PortraitSize, PortraitSize});
    popup.Portrait = &AddPicture(plate, "Portrait", PicturePtr(), {PortraitSize - 22, PortraitSize - 22});
    popup.Portrait->Rect().SetAnchor(Anchor::Left).SetAnchoredPosition({});
    popup.Name = &AddWords(plate, "Name", "", 22, Look::Worse);
    popup.Name->Style.Alignment = TextAlignment::Left;
    popup.Name->Rect().Fill(BesidePortrait, BesideWords, 58, 12);
    popup.Words = &AddWords(plate, "Words", "", 28);
    popup.Words->Style.Alignment = TextAlignment::Left;
    popup.Words->Rect().Fill(BesidePortrait, BesideWords, 16, 40);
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

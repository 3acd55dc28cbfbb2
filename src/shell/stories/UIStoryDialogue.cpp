/*
 * Shows a story as a dialogue between a left and a right place. Perform changes only the state:
 * who stands where, who speaks, and which words are typed. Update brings the screen after it each
 * frame, typing the words, moving the figures and reading the keys. Entering and leaving finish at
 * once, so the script runs on while the figures still slide; a spoken line holds it until GoOn
 * completes _read. Begin must come first, as it empties both places and activates the object.
 */
#include "shell/stories/UIStoryDialogue.h"

#include "base/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/Scene.h"
#include "engine/sound/SoundEffectsManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

namespace
{
constexpr int AboveMenus = 500;
constexpr float PlateWidth = 1174;
constexpr float PlateHeight = 200;
constexpr float PlateBottom = 30;
constexpr float FigureSize = 300;
constexpr float FigureInset = 40; // from the side of the plate
constexpr float ListenersScale = 0.88f;
constexpr float MovesPerSecond = 5;
constexpr float LettersPerSecond = 45;
constexpr Color Listening{0.62f, 0.58f, 0.7f};
} // namespace

void UIStoryDialogue::Inject(Container& services)
{
    UIStackableModal::Inject(services);
    _services = &services;
    _keyboard = &services.Get<Keyboard>();
    _assets = &services.Get<Assets>();
    _sounds = &services.Get<SoundEffectsManager>();
    _clock = &services.Get<Clock>();
    // Next must be set by now, which BuildDialogue does.
    Next->OnPress.Subscribe([this] { GoOn(); });
}

void UIStoryDialogue::Begin(const std::string& story)
{
    _story = story;
    for (Place& place : Places) {
        place.Who.clear();
        place.Presence = place.Attention = 0;
        // No time passes in this call: with a presence of 0 it puts the figure outside and hides
        // it, so nobody from an earlier story is seen. The first place of the array is the left
        // one.
        Move(place, &place == Places, 0);
    }
    Words->Set("");
    Object().SetActive(true);
    Show();
}

void UIStoryDialogue::End()
{
    Hide();
    Object().SetActive(false);
}

Task<> UIStoryDialogue::Perform(const Data::StoryStep& step, CancelToken token)
{
    Place& place = Places[step.IsOnTheLeft ? 0 : 1];
    if (step.Kind == Data::StoryStep::Kind::Leaves) {
        // Only the name is cleared. Face stays, because the figure needs its picture while it
        // slides out.
        place.Who.clear();
        return {};
    }
    if (step.Kind == Data::StoryStep::Kind::Enters) {
        place.Who = step.Who;
        // The left is the player's side and gets his colour; on the right the story's name helps
        // to find the opponent.
        place.Face = FindSpeaker(*_services, step.Who, _story, step.IsOnTheLeft);
        // Whoever takes a place that is still occupied slides in from outside as well.
        place.Presence = 0;
        place.Name->Set(place.Face.Name);
        return {};
    }
    _speaking = step.IsOnTheLeft ? 0 : 1;
    _typed.Begin(*Words, step.Words);
    // The voice is optional: without a clip the line is just silent.
    if (const auto voice = _assets->Get<AudioClip>("Voices/" + step.Who + "_moves"))
        _sounds->PlayOneShot({.AudioClip = voice, .SpatialBlend = 0}, {});
    // A new source for each line, so that the press that ended the last one doesn't end this one
    // too.
    _read = {};
    return Wait(_read.Task(), token);
}

void UIStoryDialogue::Update()
{
    UIStackableModal::Update();
    const float seconds = _clock->UnscaledFrameTime();
    _typed.Type(LettersPerSecond * seconds);
    // The button appears only when the words are complete; the keys work before that, too.
    Next->Object().SetActive(_typed.AreComplete());
    for (Place& place : Places)
        Move(place, &place == Places, seconds);
    // Both keys in the same frame count as one press.
    if (_keyboard->WentDown(Key::Space) || _keyboard->WentDown(Key::Enter))
        GoOn();
}

// Who speaks is bright and near, who listens is dimmed; who comes or goes slides over the edge of the screen.
void UIStoryDialogue::Move(Place& place, bool isLeft, float seconds) const
{
    // The place of the last spoken line stays the speaking one until the next line, unless its
    // figure leaves.
    const bool speaks = !place.Who.empty() && &place == &Places[_speaking];
    place.Presence = MoveTowards(place.Presence, place.Who.empty() ? 0 : 1, MovesPerSecond * seconds);
    place.Attention = MoveTowards(place.Attention, speaks ? 1 : 0, MovesPerSecond * seconds);
    place.NamePlate->SetActive(speaks);

    Image& figure = *place.Figure;
    figure.Object().SetActive(place.Presence > 0);
    figure.Picture = speaks && !_typed.AreComplete() ? place.Face.Speaking : place.Face.Quiet;
    figure.Tint = Lerp(Listening, Colors::White, place.Attention);
    // Fully present, a figure stands 587 - 40 - 150 = 397 from the middle. Absent, it is 300 + 40
    // + 587 = 927 further out, at 1324, and halfway in at 860.5.
    const float away = (1 - place.Presence) * (FigureSize + FigureInset + PlateWidth / 2);
    const float side = isLeft ? -1 : 1;
    figure.Rect().SetAnchoredPosition(
        {side * (PlateWidth / 2 - FigureInset - FigureSize / 2 + away), PlateBottom + PlateHeight - 34});
    // From 0.88 for a listener to 1 for the speaker; an attention of a half gives 0.94.
    const float size = ListenersScale + (1 - ListenersScale) * place.Attention;
    figure.Object().SetLocalScale({isLeft ? size : -size, size, 1}); // they look at each other
}

void UIStoryDialogue::GoOn()
{
    // The first press shows the whole line, the next one goes on. More presses before the next
    // line change nothing, as the source is completed already.
    if (!_typed.AreComplete())
        _typed.Finish();
    else
        _read.TryComplete();
}

static void BuildDialogue(SceneObject& canvas)
{
    auto& dialogue = canvas.Add<UIStoryDialogue>();
    AddVeil(canvas);
    for (UIStoryDialogue::Place& place : dialogue.Places) {
        place.Figure =
            &AddPicture(canvas, &place == dialogue.Places ? "Left" : "Right", PicturePtr(), {FigureSize, FigureSize});
        place.Figure->Rect().SetAnchor(Anchor::Lower).SetPivot(Anchor::Lower);
    }
    SceneObject& plate = AddPanel(canvas, "Plate", {PlateWidth, PlateHeight});
    plate.Rect()->Place(Anchor::Lower, {0, PlateBottom}, {PlateWidth, PlateHeight});
    for (UIStoryDialogue::Place& place : dialogue.Places) {
        const bool isLeft = &place == dialogue.Places;
        place.NamePlate = &AddRibbon(plate, isLeft ? "LeftName" : "RightName", "");
        place.NamePlate->Rect()->Place(isLeft ? Anchor::UpperLeft : Anchor::UpperRight, {isLeft ? 36.0f : -36.0f, 40},
                                       {330, 66});
        // Relies on the ribbon having a child named Title that bears its text.
        place.Name = place.NamePlate->Find("Title")->Get<Text>();
        place.Name->Style.Size = 32;
    }
    dialogue.Words = &AddParagraph(plate, "Words", "", PlateWidth - 190, 34);
    dialogue.Words->VerticalAlign = 0.5f;
    // 44 on the left and 146 on the right leave 984, the width given to the paragraph above; the
    // wider margin keeps the words clear of the button.
    dialogue.Words->Rect().Fill(44, 146, 24, 34);
    dialogue.Next = &AddButton(plate, "Next", Plate::Green, {"", "Pictures/hud/arrow_right"});
    dialogue.Next->IsQuick = true;
    dialogue.Next->Rect().Place(Anchor::LowerRight, {-24, 24}, {Look::Thumb, Look::Thumb});
    canvas.SetActive(false);
}

UIStoryDialogue& AddUIStoryDialogue(Scene& game)
{
    SceneObject& canvas = game.AddObject("Story", [](SceneObject& object) {
        object.Add<ScreenCanvas>().SortingOrder = AboveMenus;
        BuildDialogue(object);
    });
    return *canvas.Get<UIStoryDialogue>();
}

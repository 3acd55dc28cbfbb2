#include "hud/reminders/ArenaUIReminder.h"

#include "base/Clock.h"
#include "base/Ease.h"
#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/plates/FieldRoom.h"
#include "hud/plates/HudHint.h"
#include "look/Build.h"
#include "look/parts/KindName.h"
#include "look/windows/ModalUI.h"
#include "look/windows/UIStackableModal.h"
#include "stage/camera/CameraComposer.h"
#include "stage/camera/IFieldCover.h"
#include "stage/input/GroundMark.h"

#include <array>
#include <cmath>

namespace
{
constexpr float WidestLine = 430; // in units, like the next ones
constexpr float Margin = 22;
constexpr Vector2 TailSize{52, 40};
constexpr float TailReach = 32;   // beyond the plate
constexpr float Reluctance = 250; // to go elsewhere
constexpr float SecondsBetweenLooks = 1;
constexpr float GlidesPerSecond = 12;
constexpr float FrameWidth = 14;
constexpr float MayMove = 50;
constexpr float HandSize = 76;
constexpr Vector2 Fingertip{0.37f, 0.95f}; // in its picture
constexpr int NumDots = 9;
constexpr float DotSize = 30;
constexpr double GestureSeconds = 2;
constexpr float FadesPerSecond = 6;
constexpr float SecondsOfRoom = 1.2f;

Vector2 DotAt(int dot, Vector2 from, Vector2 to) // of the way of a drag, from 1 on
{
    return Lerp(from, to, float(dot) / float(NumDots + 1));
}
} // namespace

void ArenaUIReminder::Inject(Container& services)
{
    _assets = &services.Get<Assets>();
    _isMenuRaised = &services.Get<ReactiveProperty<bool>>("menu_raised");
    _windows = &services.Get<ModalUI>();
    _camera = &services.Get<Camera>();
    _composer = &services.Get<CameraComposer>();
    _playersView = &services.Get<CameraOrientationLayer>();
    _clock = &services.Get<Clock>();
    _room = &services.Get<FieldRoom>();
    _cards = &services.Get<IFieldCover>();
    services.Get<FieldRoom>().AddPlate(*Plate->Rect());
    _hint = &services.Get<HudHint>();
    _input = &services.Get<Input>();
    services.Get<Screen>().OnResized.Subscribe([this] { _placedFor.reset(); }).AddTo(*this);
}

void ArenaUIReminder::Show(const Reminder& reminder)
{
    const bool isNew = !Says(reminder);
    if (isNew && _card && _hint->IsAbout(*_card->Rect())) { // the card was pressed: the hand goes on at once
        _hint->Hide();
        _secondsOfRoom = 0;
    }
    _reminder = reminder;
    _card = reminder.Card;
    if (!isNew)
        return;
    _placedFor.reset();
    SetWords();
    Object().SetActive(true);
}

void ArenaUIReminder::SetWords()
{
    const auto words = _assets->Get<std::string>("Tooltips/" + _reminder->Prompt);
    const std::string name = _reminder->Kind ? NameOf(*_reminder->Kind) : "";
    Words->Set(words ? Format(words->substr(0, words->find('\n')), name) : "");
    const float line = Words->PreferredSize(0);
    const float width = line <= WidestLine ? line : std::min(WidestLine, line / 2 + 60);
    Words->Rect().SetWidth(width);
    Words->Rect().SetHeight(Words->Size().Y);
    Plate->Rect()->SetSizeDelta({width + 2 * Margin, Words->Size().Y + 2 * Margin});
}

void ArenaUIReminder::Hide()
{
    _reminder.reset();
    Object().SetActive(false);
}

void ArenaUIReminder::OnDisable()
{
    if (_ring)
        _ring->Hide();
    Group->Alpha = 0;
}

// A moment longer than it has to: between two taps it would only flicker.
void ArenaUIReminder::LookForRoom()
{
    const bool isBusy = !_composer->IsActiveLayer(*_playersView) || _isMenuRaised->Value() ||
                        _windows->ModalCount() > 0 || UIStackableModal::IsAnyOpen() || _hint->IsActive() ||
                        _room->IsBelowOther(*Plate->Rect()) || !_input->Touches().empty() ||
                        _input->Mouse().IsHeld(PointerButton::Left);
    const bool madeRoom = MakesRoom();
    _secondsOfRoom = isBusy ? SecondsOfRoom : _secondsOfRoom - _clock->UnscaledFrameTime();
    if (madeRoom && !MakesRoom())
        _placedFor.reset(); // what it kept off is gone
}

std::optional<Vector2> ArenaUIReminder::Target() const
{
    if (!_reminder || !Object().IsActive())
        return {};
    if (_reminder->Place)
        return _camera->WorldToScreen(*_reminder->Place);
    return _card ? std::optional(PixelArea(*_card->Rect()).Center()) : std::nullopt;
}

std::optional<Vector2> ArenaUIReminder::DragStart() const
{
    return Target() && _card && _reminder->Place ? std::optional(PixelArea(*_card->Rect()).Center()) : std::nullopt;
}

void ArenaUIReminder::LateUpdate()
{
    const std::optional<Vector2> target = Target();
    LookForRoom();
    const bool isSeen = target && !MakesRoom() && (!_reminder->Place || _room->IsSeen(*_reminder->Place));
    Group->Alpha = MoveTowards(Group->Alpha, isSeen ? 1 : 0, FadesPerSecond * _clock->UnscaledFrameTime());
    Plate->SetActive(Group->Alpha > 0); // else it would keep others off
    if (!target)
        return;
    if (!_ring)
        _ring = &GroundMark::AddTo(GetScene().AddObject("ReminderRing"), "Pictures/marks/drop_here");
    _ring->Art().Tint = Look::Gold;
    if (_reminder->Place && isSeen)
        _ring->Show(*_reminder->Place, 2 * _reminder->Radius);
    else
        _ring->Hide();

    const float scale = Object().GetAbove<ScreenCanvas>()->ScaleFactor();
    Frame->SetActive(_card.Get() != nullptr);
    if (_card) {
        const Rectangle card = PixelArea(*_card->Rect());
        Frame->Rect()->SetSizeDelta(card.Size() / scale + Vector2{FrameWidth, FrameWidth});
        Frame->SetPosition({card.Center().X, card.Center().Y, 0});
    }
    PlacePlate(*target);
    MoveHand(DragStart().value_or(*target), *target);
}

// The ring, which is seen from above, and what stands in it; or else the card in its frame.
Rectangle ArenaUIReminder::MarkedArea(Vector2 target) const
{
    Rectangle marked = _card ? PixelArea(*_card->Rect()) : Rectangle();
    if (_reminder->Place) {
        const float unit = _camera->View().PixelsPerUnit(_camera->View().Depth(*_reminder->Place));
        const Vector2 ring = Vector2{1, 0.6f} * (_reminder->Radius * unit);
        marked =
            Rectangle::Between(target - ring, target + Vector2{ring.X, std::max(ring.Y, _reminder->Height * unit)});
    }
    const UIRect& all = *Object().Rect();
    const Rectangle area = Rectangle::Between(*ScreenToLocal(all, marked.Lower()), *ScreenToLocal(all, marked.Upper()));
    return _reminder->Place ? area : area.Inset(-FrameWidth / 2);
}

Bubble ArenaUIReminder::BubbleAt(const Rectangle& marked) const
{
    return {Plate->Rect()->Size(), marked, TailReach, Object().Rect()->Area()};
}

Bubble::Place ArenaUIReminder::FindPlace(const Bubble& bubble, Vector2 target) const
{
    const float scale = Object().GetAbove<ScreenCanvas>()->ScaleFactor();
    std::vector<Vector2> middles;
    std::vector<float> drawbacks;
    for (const Bubble::Place& place : Bubble::Places()) {
        const Vector2 middle = bubble.MiddleAt(place);
        middles.push_back(Object().ToWorld().Point({middle.X, middle.Y, 0}).Flat());
        const bool isThere = _placedFor && place == _wanted; // nobody can read what jumps
        const float drawback = bubble.DrawbackOf(place) + (isThere ? 0 : Reluctance);
        drawbacks.push_back(drawback * scale * scale + DrawbackOf(middles.back(), target));
    }
    return Bubble::Places()[_room->FindRoom(*Plate->Rect(), bubble.Size * scale, middles, drawbacks)];
}

// The hand must not run over its words. In pixels of a nexus that would be hidden as well.
float ArenaUIReminder::DrawbackOf(Vector2 middle, Vector2 target) const
{
    const float scale = Object().GetAbove<ScreenCanvas>()->ScaleFactor();
    const Rectangle plate = Rectangle::Around(middle, Plate->Rect()->Size() * scale);
    const Vector2 hand = Vector2{HandSize, HandSize} * scale, lower = target - Fingertip * hand;
    const Rectangle hidden = Intersection(plate, Rectangle::Between(lower, lower + hand));
    float drawback = hidden.Width * hidden.Height;
    const auto start = DragStart();
    for (int dot = 1; start && dot <= NumDots; ++dot)
        if (plate.Contains(DotAt(dot, *start, target)))
            drawback += DotSize * DotSize * scale * scale;
    return drawback;
}

void ArenaUIReminder::PlacePlate(Vector2 target)
{
    const float seconds = _clock->UnscaledFrameTime();
    const Bubble bubble = BubbleAt(MarkedArea(target));
    const Vector2 marked = bubble.About.Center();
    _secondsToNextLook -= seconds;
    const bool isNew = !_placedFor || Distance(*_placedFor, marked) > MayMove;
    if (isNew || _secondsToNextLook <= 0) {
        _wanted = FindPlace(bubble, target);
        _placedFor = marked;
        _secondsToNextLook = SecondsBetweenLooks;
    }
    const Vector2 away = bubble.MiddleAt(_wanted) - marked;
    _plateAt = isNew ? away : Lerp(_plateAt, away, std::min(1.0f, GlidesPerSecond * seconds));
    const Vector2 middle = marked + _plateAt;
    Plate->SetLocalPosition({middle.X, middle.Y, 0});
    Tail->SetActive(_reminder->Place || _wanted.Further == 0); // not across other cards
    bubble.PointTail(*Tail, _wanted, middle);
}

// A tap presses in place; a drag goes its way, rests a moment at its end, and begins anew.
void ArenaUIReminder::MoveHand(Vector2 from, Vector2 to)
{
    const auto moment = float(std::fmod(_clock->UnscaledTime(), GestureSeconds) / GestureSeconds);
    const bool isDrag = !(from == to);
    const float way = isDrag ? EaseInOutSine(std::clamp((moment - 0.15f) / 0.6f, 0.0f, 1.0f)) : 1;
    const Vector2 tip = Lerp(from, to, way);
    const float lifted = isDrag ? 0 : std::abs(std::sin(moment * 2 * Pi)) * 10;
    Hand->SetPosition({tip.X, tip.Y - lifted, 0});
    for (std::size_t i = 0; i < Dots.size(); ++i) {
        Dots[i]->SetActive(isDrag);
        const Vector2 place = DotAt(static_cast<int>(i) + 1, from, to);
        Dots[i]->SetPosition({place.X, place.Y, 0});
    }
}

ArenaUIReminder& AddArenaUIReminder(SceneObject& canvas)
{
    SceneObject& object = canvas.AddChild("Reminder");
    object.Rect()->Fill();
    CanvasGroup& group = object.Add<CanvasGroup>();
    group.Alpha = 0;
    std::vector<SceneObject*> dots;
    for (int i = 0; i < NumDots; ++i)
        dots.push_back(&AddPicture(object, "Dot", "Pictures/marks/path_dot", {DotSize, DotSize}).Object());
    Image& frame = AddSheet(object, "Frame", "Pictures/frames/chosen");
    frame.Rect().SetAnchor(Anchor::Center);
    SceneObject& plate = AddPanel(object, "Plate", {400, 100});
    plate.Get<Image>()->TakesHits = false;
    Text& words = AddWords(plate, "Words", "", 26);
    words.Shrinks = false;
    Image& tail = AddPicture(plate, "Tail", "Pictures/panels/tail", TailSize);
    tail.KeepsAspect = false;
    Image& hand = AddPicture(object, "Hand", "Pictures/marks/hand", {HandSize, HandSize});
    hand.Rect().SetPivot(Fingertip);
    ArenaUIReminder& reminder = object.AddWith<ArenaUIReminder>([&](ArenaUIReminder& made) {
        made.Words = &words;
        made.Plate = &plate;
        made.Tail = &tail.Object();
        made.Frame = &frame.Object();
        made.Hand = &hand.Object();
        made.Dots = dots;
        made.Group = &group;
    });
    object.SetActive(false);
    return reminder;
}

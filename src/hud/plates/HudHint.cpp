#include "hud/plates/HudHint.h"

#include "base/Clock.h"
#include "cards/UIItemCard.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "hud/plates/FieldRoom.h"
#include "look/Build.h"
#include "look/parts/KindName.h"

namespace
{
constexpr float Height = 60;
constexpr float DetailedHeight = 104;
constexpr float BesideEnergy = 200;
constexpr float BesideClock = 296;
constexpr float BelowChips = 84;
constexpr float Margin = 20;
constexpr float ShownSeconds = 3.5f;
constexpr float SecondsPerLetter = 0.1f; // for more than a few words
constexpr float DetailedSeconds = 6;
constexpr float FadeSeconds = 0.3f;
} // namespace

void HudHint::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _room = &services.Get<FieldRoom>();
}

void HudHint::MakeRoomDuring(const Task<>& call)
{
    _call = call;
    Hide();
}

void HudHint::Show(const std::string& words, const QvSim::IDataInstance* about)
{
    if (!_call.HasEnded())
        return;
    _item = dynamic_cast<const IItemInstance*>(about);
    const std::string details = about ? PurposeOf(*about) : "";
    const bool hasDetails = !details.empty();
    Words->Set(words);
    Details->Set(details);
    Details->Object().SetActive(hasDetails);
    ShowCard->SetActive(hasDetails);

    const float right = hasDetails ? Look::Thumb + Margin : Margin;
    const float widest = Object().Parent()->Rect()->Size().X - BesideEnergy - BesideClock;
    const float wanted = std::max(Words->PreferredSize(0), hasDetails ? Details->PreferredSize(0) : 0.0f);
    Rect().SetSizeDelta({std::min(widest, wanted + Margin + right), hasDetails ? DetailedHeight : Height});
    Words->Rect().Fill(Margin, right, hasDetails ? 48.0f : 4.0f, hasDetails ? 12.0f : 0.0f);
    Details->Rect().Fill(Margin, right, 16, 54);
    Group->Alpha = 1;
    _secondsLeft = hasDetails ? DetailedSeconds : std::max(ShownSeconds, SecondsPerLetter * float(words.size()));
    Object().SetActive(true);
    FindPlace();
}

// Beside the energy, if nothing of importance is seen there.
void HudHint::FindPlace()
{
    const UIRect& hud = *Object().Parent()->Rect();
    const float scale = Object().GetAbove<ScreenCanvas>()->ScaleFactor();
    const Vector2 half = Rect().Size() / 2;
    const Rectangle room = hud.Area();
    const auto toPixels = [&](float x, float y) { return hud.Object().ToWorld().Point({x, y, 0}).Flat(); };
    const float top = room.Top() - half.Y + 6, below = room.Top() - BelowChips - half.Y;
    const Vector2 middles[] = {toPixels(room.X + BesideEnergy + half.X, top),
                               toPixels(room.Right() - BesideClock - half.X, top),
                               toPixels(room.X + half.X, below),
                               toPixels(room.Right() - half.X, below),
                               toPixels(room.Center().X, room.Y + half.Y),
                               toPixels(room.X + half.X, room.Center().Y)};
    const Vector2 place = _room->FindRoom(Rect().Size() * scale, middles);
    Object().SetPosition({place.X, place.Y, 0});
}

void HudHint::PressedShowCard() const
{
    if (_item)
        RaiseItemCard(Object(), *_item);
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
    object.Rect()->SetPivot(Anchor::Center).SetAnchor(Anchor::UpperLeft);
    CanvasGroup& group = object.Add<CanvasGroup>();
    AddSheet(object, "Sheet", "Pictures/panels/panel_dark");
    Text& words = AddWords(object, "Words", "", 24, Look::Paper);
    Text& details = AddWords(object, "Details", "", Look::SmallSize, Look::QuietPaper);
    for (Text* line : {&words, &details})
        line->Style.Alignment = TextAlignment::Left;
    Button& card = AddEmptyButton(object, "ShowCard", Plate::Blue);
    card.Rect().Place(Anchor::Right, {-8, 2}, {Look::Thumb, Look::Thumb});
    AddPicture(*card.Object().Find("Content"), "Picture", "Pictures/hud/help", {44, 44});
    HudHint& hint = object.AddWith<HudHint>([&](HudHint& made) {
        made.Words = &words;
        made.Details = &details;
        made.ShowCard = &card.Object();
        made.Group = &group;
    });
    card.OnPress.Subscribe([&hint] { hint.PressedShowCard(); });
    object.SetActive(false);
    return hint;
}

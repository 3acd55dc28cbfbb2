#include "hud/plates/HudHint.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/plates/FieldRoom.h"
#include "hud/plates/TouchedBeside.h"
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
constexpr float OverCards = 14;
constexpr Vector2 TailSize{48, 32};
constexpr float FromCorner = 44; // of the plate to the tail's middle
constexpr float ShownSeconds = 3.5f;
constexpr float SecondsPerLetter = 0.1f; // for more than a few words
constexpr float DetailedSeconds = 6;
constexpr float FadeSeconds = 0.3f;
} // namespace

void HudHint::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _input = &services.Get<Input>();
    _room = &services.Get<FieldRoom>();
    services.Get<FieldRoom>().AddPlate(Rect());
    services.Get<Screen>().OnResized.Subscribe([this] { Hide(); }).AddTo(*this);
}

void HudHint::Show(const std::string& words, const ItemInBattle& about, const UIRect* card)
{
    if (card) // the one before would cover what tells of this
        ShowCard->CloseCard();
    _card = card;
    Words->Set(words);
    Details->Set(about.Kind ? PurposeOf(*about.Kind) : "");
    ShowCard->Offer(about);
    FitWords();
    Group->Alpha = 1;
    Object().SetActive(true);
    Tail->SetActive(false);
    if (card)
        PlaceAt(*card);
    else
        FindPlace();
}

void HudHint::Correct(const std::string& words)
{
    if (Words->Get() == words)
        return;
    Words->Set(words);
    const float left = _secondsLeft;
    FitWords();
    _secondsLeft = left;
    PlaceAt(*_card);
}

void HudHint::FitWords()
{
    const bool hasDetails = !Details->Get().empty();
    Details->Object().SetActive(hasDetails);
    const float right = hasDetails ? Look::Thumb + Margin : Margin;
    const float widest = Object().Parent()->Rect()->Size().X - BesideEnergy - BesideClock;
    const float wanted = std::max(Words->PreferredSize(0), hasDetails ? Details->PreferredSize(0) : 0.0f);
    Rect().SetSizeDelta({std::min(widest, wanted + Margin + right), hasDetails ? DetailedHeight : Height});
    Words->Rect().Fill(Margin, right, hasDetails ? 48.0f : 4.0f, hasDetails ? 12.0f : 0.0f);
    Details->Rect().Fill(Margin, right, 16, 54);
    _secondsLeft = hasDetails ? DetailedSeconds : std::max(ShownSeconds, SecondsPerLetter * float(Words->Get().size()));
}

// Right above it, with a tail. The slugs' cards have others above them: it stands above them all, or beside them below
// the energy where they reach so high.
void HudHint::PlaceAt(const UIRect& card)
{
    const UIRect& hud = *Object().Parent()->Rect();
    const Rectangle room = hud.Area();
    const auto areaOf = [&hud](const UIRect& part) {
        const Rectangle pixels = PixelArea(part);
        return Rectangle::Between(*ScreenToLocal(hud, pixels.Lower()), *ScreenToLocal(hud, pixels.Upper()));
    };
    const Vector2 half = Rect().Size() / 2;
    const Rectangle about = areaOf(card);
    if (about.Center().X > room.Center().X) {
        const float x = std::clamp(about.Center().X, room.X + half.X, room.Right() - half.X);
        Object().SetLocalPosition({x, about.Top() + TailSize.Y + half.Y, 0});
        Tail->SetActive(true);
        const float aside = std::clamp(about.Center().X - x, FromCorner - half.X, half.X - FromCorner);
        Tail->SetLocalPosition({aside, 5 - half.Y - TailSize.Y / 2, 0});
        return;
    }
    Rectangle cards = about;
    for (const UIRect* part : SlugCards)
        if (part->Object().IsActive() && !part->Area().IsEmpty())
            cards = Union(cards, areaOf(*part));
    const float highest = room.Top() - BelowChips - half.Y, above = cards.Top() + OverCards + half.Y;
    const float x = above <= highest ? room.X : room.X + Look::Card.X + Look::Gap;
    Object().SetLocalPosition({x + half.X, std::min(above, highest), 0});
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
    const Vector2 place = middles[_room->FindRoom(Rect(), Rect().Size() * scale, middles)];
    Object().SetPosition({place.X, place.Y, 0});
}

void HudHint::Hide()
{
    Object().SetActive(false);
}

void HudHint::Update()
{
    _secondsLeft -= _clock->UnscaledFrameTime();
    Group->Alpha = std::clamp(_secondsLeft / FadeSeconds, 0.0f, 1.0f);
    if (_secondsLeft <= 0 || (_card && IsTouchedBeside(*_input, {&Rect(), _card.Get()})))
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
    Image& tail = AddPicture(object, "Tail", "Pictures/panels/tail_dark", TailSize);
    auto& showCard = card.Object().Add<ArenaUIShowCardButton>();
    HudHint& hint = object.AddWith<HudHint>([&](HudHint& made) {
        made.Words = &words;
        made.Details = &details;
        made.ShowCard = &showCard;
        made.Tail = &tail.Object();
        made.Group = &group;
    });
    object.SetActive(false);
    return hint;
}

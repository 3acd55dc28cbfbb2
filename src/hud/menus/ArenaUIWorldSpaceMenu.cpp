#include "hud/menus/ArenaUIWorldSpaceMenu.h"

#include "base/Clock.h"
#include "base/Ease.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/TouchArea.h"
#include "hud/plates/FieldRoom.h"
#include "look/Build.h"

#include <algorithm>

namespace
{
constexpr float OpeningSeconds = 0.12f;
constexpr float Gap = 24; // to the building, which the tail bridges
constexpr Vector2 TailSize{48, 32};
constexpr float UnderSheet = 5;  // of the tail
constexpr float FromCorner = 44; // of the sheet to the tail's middle
constexpr float BelowChips = Look::Thumb + 4;
constexpr float BesideEnergy = 192, BesideClock = 288;
constexpr Vector2 Above{0, 1}, Right{1, 0}, Left{-1, 0};
constexpr float Slides[] = {0, 0.25f, -0.25f, 0.5f, -0.5f, 0.75f, -0.75f, 1, -1};
constexpr float MayMove = 30; // a building, before its bubble looks for another place
constexpr float LiftStep = 12, HighestLift = 240;

float HeightOf(const SceneObject& view) // of its tallest picture
{
    float height = 0;
    for (const SpriteRenderer* sprite : view.GetAllBelow<SpriteRenderer>())
        if (!sprite->IsFlat)
            height = std::max(height, sprite->Height * sprite->Object().Scale().Y);
    return height;
}
} // namespace

void ArenaUIWorldSpaceMenu::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
    _clock = &services.Get<Clock>();
    _room = &services.Get<FieldRoom>();
    services.Get<FieldRoom>().AddPlate(Rect());
}

void ArenaUIWorldSpaceMenu::PlaceAt(SceneObject& view)
{
    OnDisable();
    _view = view;
    _width = view.Get<TouchArea>()->Size.X;
    _ring = view.AddChild("Selected");
    _ring->Add<RingRenderer>(_width * 0.7f, Colors::White, 0.22f).Order = 1;
    _age = 0;
    LateUpdate();
}

void ArenaUIWorldSpaceMenu::OnDisable()
{
    if (_ring)
        _ring->Destroy();
}

void ArenaUIWorldSpaceMenu::LateUpdate()
{
    const std::optional<Rectangle> seen = SeenArea();
    if (!seen)
        return;
    _age += _clock->UnscaledFrameTime();
    const float opened = Lerp(0.4f, 1.0f, EaseOutSine(std::min(1.0f, _age / OpeningSeconds)));
    KeptPlace& kept = Kept();
    if (!kept.Where || Distance(seen->Center(), kept.SeenAt) > MayMove) {
        kept.Where = FindPlace(*seen);
        kept.SeenAt = seen->Center();
    }
    const Vector2 opening = MiddleAt(*kept.Where, *seen);
    const Vector2 middle = Lerp(seen->Center(), opening, opened);
    PointTail(*kept.Where, opening, *seen);
    Object().SetLocalScale({opened, opened, 1});
    Object().SetLocalPosition({middle.X, middle.Y, 0});
}

std::optional<Rectangle> ArenaUIWorldSpaceMenu::SeenArea()
{
    const CameraView camera = _camera->View();
    const auto foot = _view ? camera.WorldToScreen(_view->Position()) : std::nullopt;
    if (!foot)
        return std::nullopt;
    const Vector2 place = ScreenToLocal(*Object().Parent()->Rect(), *foot).value_or(Vector2());
    const float unit = camera.PixelsPerUnit(camera.Depth(_view->Position())) / Object().Parent()->Scale().X;
    const float half = _width / 2 * unit;
    return Rectangle::Between(place - Vector2{half, half / 2},
                              place + Vector2{half, std::max(half / 2, Kept().Height * unit)});
}

Rectangle ArenaUIWorldSpaceMenu::Room(bool isInTopRow) const
{
    const Rectangle all = Object().Parent()->Rect()->Area().Inset(Look::Margin);
    return isInTopRow ? Rectangle{all.X + BesideEnergy, all.Y, all.Width - BesideEnergy - BesideClock, all.Height}
                      : Rectangle{all.X, all.Y, all.Width, all.Height - BelowChips};
}

Vector2 ArenaUIWorldSpaceMenu::MiddleAt(const Place& place, const Rectangle& seen) const
{
    const Vector2 half = Rect().Size() / 2;
    const Vector2 away = seen.Size() / 2 + half + Vector2{Gap, Gap + place.Lift};
    const Vector2 slide = (half - Vector2{FromCorner, FromCorner}) * place.Slide;
    const Vector2 wanted =
        seen.Center() + (place.Side == Above ? Vector2{slide.X, away.Y} : Vector2{place.Side.X * away.X, slide.Y});
    const Rectangle room = Room(place.IsInTopRow);
    const Vector2 least = room.Lower() + half, most = room.Upper() - half;
    return {std::max(least.X, std::min(wanted.X, most.X)), std::min(most.Y, std::max(wanted.Y, least.Y))};
}

ArenaUIWorldSpaceMenu::KeptPlace& ArenaUIWorldSpaceMenu::Kept()
{
    const auto kept = std::ranges::find(_kept, _view, &KeptPlace::View);
    return kept != _kept.end() ? *kept : _kept.emplace_back(_view, HeightOf(*_view));
}

// Above the roof, unless energy and clock are there; else beside it, towards the middle. Where that hides too much of a
// nexus or of cards, it rises above them, in need between energy and clock.
ArenaUIWorldSpaceMenu::Place ArenaUIWorldSpaceMenu::FindPlace(const Rectangle& seen) const
{
    const SceneObject& parent = *Object().Parent();
    const float scale = parent.Scale().X;
    const Vector2 size = Rect().Size();
    std::vector<Place> places;
    std::vector<Vector2> middles;
    std::vector<float> drawbacks;
    const auto add = [&](Vector2 side, float lift, bool isInTopRow) {
        for (const float slide : Slides) {
            const Place& place = places.emplace_back(side, slide, lift, isInTopRow);
            const Vector2 middle = MiddleAt(place, seen);
            middles.push_back(parent.ToWorld().Point({middle.X, middle.Y, 0}).Flat());
            const Rectangle hidden = Intersection(Rectangle::Around(middle, size), seen);
            const float tail = TailSize.X / 4 * (isInTopRow ? lift + BelowChips : lift);
            drawbacks.push_back((hidden.Width * hidden.Height + tail) * scale * scale);
        }
    };
    const Rectangle room = Room(false);
    if (seen.Top() + Gap + size.Y > room.Top())
        add(seen.Center().X < room.Center().X ? Right : Left, 0, false);
    for (const bool isInTopRow : {false, true})
        for (float lift = 0; lift <= HighestLift; lift += LiftStep)
            add(Above, lift, isInTopRow);
    const Vector2 best = _room->FindRoom(Rect(), size * scale, middles, drawbacks, FieldRoom::For::Menu);
    return places[static_cast<std::size_t>(std::ranges::find(middles, best) - middles.begin())];
}

// From the edge of the sheet towards the building.
void ArenaUIWorldSpaceMenu::PointTail(const Place& place, Vector2 middle, const Rectangle& seen)
{
    const Vector2 half = Rect().Size() / 2, side = place.Side;
    const Vector2 most = half - Vector2{FromCorner, FromCorner};
    const Vector2 target = seen.Center() - middle;
    const float length = side == Above ? std::max(TailSize.Y, middle.Y - half.Y - seen.Top()) : TailSize.Y;
    const float out = length / 2 - UnderSheet;
    const Vector2 root = side == Above ? Vector2{std::clamp(target.X, -most.X, most.X), -half.Y - out}
                                       : Vector2{-side.X * (half.X + out), std::clamp(target.Y, -most.Y, most.Y)};
    Tail->Rect()->SetSizeDelta({TailSize.X, length});
    Tail->SetLocalPosition({root.X, root.Y, 0});
    Tail->SetLocalRotation(Quaternion::Euler(0, 0, side == Above ? 0 : -90 * side.X));
}

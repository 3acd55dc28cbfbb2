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
constexpr float Gap = 27; // to the building, which the tail bridges
constexpr float BelowChips = Look::Thumb + 4;
constexpr float BesideEnergy = 192, BesideClock = 288;
constexpr float MayMove = 30;   // a building, before its bubble looks for another place
constexpr float OfThumb = 1500; // below the building, where the hand is, as if so much of a nexus were hidden
constexpr float OfBeingBeside = 300;
constexpr float OfTopRow = 2000;

constexpr float RoofShare = 0.86f; // of a picture's height, on which there is air

float HeightOf(const SceneObject& view) // of its tallest picture
{
    float height = 0;
    for (const SpriteRenderer* sprite : view.GetAllBelow<SpriteRenderer>())
        if (!sprite->IsFlat)
            height = std::max(height, sprite->Height * sprite->Object().Scale().Y);
    return RoofShare * height;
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
        kept.Where = FindSpot(*seen);
        kept.SeenAt = seen->Center();
    }
    const Bubble::Place& place = kept.Where->Place;
    const Bubble bubble = BubbleAt(*seen, kept.Where->IsInTopRow);
    const Vector2 opening = bubble.MiddleAt(place), middle = Lerp(seen->Center(), opening, opened);
    bubble.PointTail(*Tail, place, opening);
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

Bubble ArenaUIWorldSpaceMenu::BubbleAt(const Rectangle& seen, bool isInTopRow) const
{
    const Rectangle all = Object().Parent()->Rect()->Area().Inset(Look::Margin);
    return {.Size = Rect().Size(),
            .About = seen,
            .Gap = Gap,
            .Room = isInTopRow
                        ? Rectangle{all.X + BesideEnergy, all.Y, all.Width - BesideEnergy - BesideClock, all.Height}
                        : Rectangle{all.X, all.Y, all.Width, all.Height - BelowChips}};
}

ArenaUIWorldSpaceMenu::KeptPlace& ArenaUIWorldSpaceMenu::Kept()
{
    const auto kept = std::ranges::find(_kept, _view, &KeptPlace::View);
    return kept != _kept.end() ? *kept : _kept.emplace_back(_view, HeightOf(*_view));
}

// Above the roof or beside the building, where that hides least; in need it rises between energy and clock.
ArenaUIWorldSpaceMenu::Spot ArenaUIWorldSpaceMenu::FindSpot(const Rectangle& seen) const
{
    const SceneObject& parent = *Object().Parent();
    const float scale = parent.Scale().X;
    std::vector<Spot> spots;
    std::vector<Vector2> middles;
    std::vector<float> drawbacks;
    for (const bool isInTopRow : {false, true})
        for (const Bubble::Place& place : Bubble::Places()) {
            const Bubble bubble = BubbleAt(seen, isInTopRow);
            const Vector2 middle = bubble.MiddleAt(place);
            const float ofSide = place.Side.Y > 0 ? 0 : place.Side.Y < 0 ? OfThumb : OfBeingBeside;
            spots.push_back({place, isInTopRow});
            middles.push_back(parent.ToWorld().Point({middle.X, middle.Y, 0}).Flat());
            drawbacks.push_back((bubble.DrawbackOf(place) + ofSide + (isInTopRow ? OfTopRow : 0)) * scale * scale);
        }
    return spots[_room->FindRoom(Rect(), Rect().Size() * scale, middles, drawbacks, FieldRoom::For::Menu)];
}

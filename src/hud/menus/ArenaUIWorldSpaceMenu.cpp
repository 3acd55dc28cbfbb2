#include "hud/menus/ArenaUIWorldSpaceMenu.h"

#include "base/Clock.h"
#include "base/Ease.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/layout/Layout.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/TouchArea.h"
#include "hud/plates/FieldRoom.h"
#include "look/Build.h"

#include <algorithm>

namespace
{
constexpr float OpeningSeconds = 0.12f;
constexpr float Gap = 14;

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
}

void ArenaUIWorldSpaceMenu::PlaceBeside(SceneObject& view)
{
    OnDisable();
    _view = view;
    _width = view.Get<TouchArea>()->Size.X;
    _height = HeightOf(view);
    _ring = view.AddChild("Selected");
    _ring->Add<RingRenderer>(_width * 0.7f, Colors::White, 0.22f).Order = 1;
    _age = 0;
    _side.reset();
    Layout::RebuildNow(Object());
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
    if (!_side)
        _side = FindSide(*seen);
    const Vector2 middle = Lerp(seen->Center(), MiddleOn(*_side, *seen), opened);
    Object().SetLocalScale({opened, opened, 1});
    Object().SetLocalPosition({middle.X, middle.Y, 0});
}

std::optional<Rectangle> ArenaUIWorldSpaceMenu::SeenArea() const
{
    const CameraView camera = _camera->View();
    const auto foot = _view ? camera.WorldToScreen(_view->Position()) : std::nullopt;
    if (!foot)
        return std::nullopt;
    const Vector2 place = ScreenToLocal(*Object().Parent()->Rect(), *foot).value_or(Vector2());
    const float unit = camera.PixelsPerUnit(camera.Depth(_view->Position())) / Object().Parent()->Scale().X;
    const float half = _width / 2 * unit;
    return Rectangle::Between(place - Vector2{half, half / 2},
                              place + Vector2{half, std::max(half / 2, _height * unit)});
}

Vector2 ArenaUIWorldSpaceMenu::MiddleOn(Vector2 side, const Rectangle& seen) const
{
    const Vector2 size = Rect().Size();
    const Vector2 away = (seen.Size() + size) / 2 + Vector2{Gap, Gap};
    // Energy and cards stay in view: they are what the choice depends on.
    const Rectangle all = Object().Parent()->Rect()->Area().Inset(Look::Margin);
    const Vector2 least = all.Lower() + Vector2{0, Look::Card.Y} + size / 2;
    const Vector2 most = all.Upper() - Vector2{0, Look::Thumb} - size / 2;
    return {std::max(least.X, std::min(seen.Center().X + side.X * away.X, most.X)),
            std::max(least.Y, std::min(seen.Center().Y + side.Y * away.Y, most.Y))};
}

// Where least of the building is hidden, and then least of the battle.
Vector2 ArenaUIWorldSpaceMenu::FindSide(const Rectangle& seen) const
{
    const SceneObject& parent = *Object().Parent();
    float leastHidden = std::numeric_limits<float>::max();
    std::vector<Vector2> sides, middles;
    for (const Vector2 side : {Vector2{0, 1}, {1, 0}, {-1, 0}, {0, -1}, {0.6f, 1}, {-0.6f, 1}}) {
        const Vector2 middle = MiddleOn(side, seen);
        const Rectangle covered = Intersection(Rectangle::Around(middle, Rect().Size()), seen);
        const float hidden = covered.Width * covered.Height;
        if (hidden > leastHidden)
            continue;
        if (hidden < leastHidden) {
            sides.clear();
            middles.clear();
        }
        leastHidden = hidden;
        sides.push_back(side);
        middles.push_back(parent.ToWorld().Point({middle.X, middle.Y, 0}).Flat());
    }
    const Vector2 best = _room->FindRoom(Rect().Size() * parent.Scale().X, middles);
    return sides[static_cast<std::size_t>(std::ranges::find(middles, best) - middles.begin())];
}

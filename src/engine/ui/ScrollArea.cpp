#include "engine/ui/ScrollArea.h"
#include "base/Clock.h"
#include "engine/container/Container.h"

namespace
{
constexpr float SpeedKeptInASecond = 0.03f;
constexpr float SlowestSpeed = 10;
} // namespace

void ScrollArea::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

Rectangle ScrollArea::ContentArea() const
{
    return Content->Rect()->Area().Moved(Content->LocalPosition().Flat());
}

Vector2 ScrollArea::Hidden() const
{
    const Vector2 larger = Content->Rect()->Size() - Rect().Size();
    return {std::max(0.0f, larger.X), std::max(0.0f, larger.Y)};
}

Vector2 ScrollArea::Position() const
{
    const Vector2 hidden = Hidden();
    const Vector2 behind = Rect().Area().Lower() - ContentArea().Lower();
    return {hidden.X > 0 ? behind.X / hidden.X : 0, hidden.Y > 0 ? behind.Y / hidden.Y : 1};
}

void ScrollArea::SetPosition(Vector2 position)
{
    _velocity = {};
    MoveBy(Hidden() * (Position() - position));
}

void ScrollArea::MoveBy(Vector2 units)
{
    if (!Content)
        return;
    const Rectangle view = Rect().Area();
    const Rectangle moved = ContentArea().Moved({Sideways ? units.X : 0, UpAndDown ? units.Y : 0});
    const Vector2 hidden = Hidden();
    // Content that fits stands at the upper left.
    const Vector2 allowed{std::clamp(moved.X, view.X - hidden.X, view.X),
                          hidden.Y > 0 ? std::clamp(moved.Y, view.Y - hidden.Y, view.Y) : view.Top() - moved.Height};
    const Vector2 by = allowed - ContentArea().Lower();
    Content->Rect()->SetAnchoredPosition(Content->Rect()->AnchoredPosition() +
                                         Vector2{Sideways ? by.X : 0, UpAndDown ? by.Y : 0});
}

Vector2 ScrollArea::ToUnits(Vector2 pixels) const
{
    const Vector3 scale = Object().Scale();
    return {pixels.X / scale.X, pixels.Y / scale.Y};
}

void ScrollArea::OnPointerDown(const PointerEvent& /*event*/)
{
    _velocity = {};
}

void ScrollArea::OnDrag(const PointerEvent& event)
{
    _isDragging = true;
    const Vector2 units = ToUnits(event.Movement);
    _dragged += units;
    MoveBy(units);
}

void ScrollArea::OnEndDrag(const PointerEvent& /*event*/)
{
    _isDragging = false;
}

void ScrollArea::OnWheel(const PointerEvent& event)
{
    _velocity = {};
    // Where there is only one way to go, a plain wheel goes there.
    const float turn = event.Wheel.Y;
    MoveBy(UpAndDown ? Vector2{-event.Wheel.X, -turn} * WheelStep : Vector2{turn - event.Wheel.X, 0} * WheelStep);
}

void ScrollArea::LateUpdate()
{
    const float seconds = _clock->UnscaledFrameTime();
    const Vector2 dragged = std::exchange(_dragged, {});
    if (_isDragging) {
        if (seconds > 0)
            _velocity = Lerp(_velocity, dragged / seconds, 0.5f);
        return;
    }
    _velocity *= std::pow(SpeedKeptInASecond, seconds);
    if (Magnitude(_velocity) < SlowestSpeed)
        _velocity = {};
    MoveBy(_velocity * seconds); // also when it rests: the content may have shrunk
}

/*
 * Turns raw pointer events into clicks, drags and pinches and tells the handlers. The single
 * pointer module follows the first finger that begins a drag until it lifts; the pinch module
 * fills two finger slots and pinches while both are taken. Both keep the last positions, so that a
 * handler gets old and new values together. Drag events without a camera update the positions but
 * are not told.
 */
#include "shell/developer/PointerInputModules.h"

#include "engine/draw/Camera.h"

namespace
{
// The plane passes through the point the event hit, so another screen position can be carried onto
// the same surface. Nothing comes back when the ray misses it.
std::optional<Vector3> TryFindPoint(const PointerEvent& event, Vector2 screen)
{
    const Ray ray = event.Camera->ScreenToRay(screen);
    const std::optional<float> distance = Plane::Through(event.WorldPoint, event.WorldNormal).Hit(ray);
    return distance ? std::optional(ray.At(*distance)) : std::nullopt;
}
} // namespace

void SinglePointerInputModule::OnPointerPress(const PointerEvent& event)
{
    Tell([&](ISinglePointerInputHandler& handler) { handler.OnClick(event.Position, event.WorldPoint); });
}

void SinglePointerInputModule::OnBeginDrag(const PointerEvent& event)
{
    if (_fingerId)
        return;
    _fingerId = event.Pointer;
    _drag = {event.Position, event.Position, event.WorldPoint, event.WorldPoint};
    Tell([&](ISinglePointerInputHandler& handler) { handler.OnDragStart(event.Position, event.WorldPoint); });
}

void SinglePointerInputModule::OnDrag(const PointerEvent& event)
{
    if (_fingerId != event.Pointer)
        return;
    // This comes before the camera check, so that movement without a camera is not added to the
    // next drag that is told.
    _drag.PosScreenPrevious = std::exchange(_drag.PosScreenNew, event.Position);
    if (!event.Camera)
        return;
    // The earlier screen position is projected onto the present plane, so that both world points
    // lie on one surface; if the ray misses, the last world point stands in.
    _drag.PosWorldPrevious = TryFindPoint(event, _drag.PosScreenPrevious).value_or(_drag.PosWorldNew);
    _drag.PosWorldNew = event.WorldPoint;
    Tell([drag = _drag](ISinglePointerInputHandler& handler) { handler.OnDrag(drag); });
}

void SinglePointerInputModule::OnEndDrag(const PointerEvent& event)
{
    if (_fingerId != event.Pointer)
        return;
    _fingerId.reset();
    Tell([&](ISinglePointerInputHandler& handler) { handler.OnDragEnd(event.Position, event.WorldPoint); });
}

void PinchInputModule::UpdateState(const Finger& first, const Finger& second, const PointerEvent& event)
{
    const auto pointAt = [&event](Vector2 screen) { return TryFindPoint(event, screen).value_or(Vector3()); };
    _pinch.ScreenGapPrevious = std::exchange(_pinch.ScreenGapDist, Distance(first.PosScreen, second.PosScreen));
    _pinch.PosScreenPrevious = std::exchange(_pinch.PosScreen, (first.PosScreen + second.PosScreen) / 2);
    _pinch.PosWorldPrevious = pointAt(_pinch.PosScreenPrevious);
    _pinch.PosWorld = pointAt(_pinch.PosScreen);
    _pinch.WorldGapPrevious =
        std::exchange(_pinch.WorldGapDist, Magnitude(pointAt(first.PosScreen) - pointAt(second.PosScreen)));
}

void PinchInputModule::OnPointerDown(const PointerEvent& event)
{
    // A third finger is ignored. Below, a free first slot is filled before the second, so once the
    // first finger has lifted, the next touch takes its place beside the one still down.
    if (IsPinching())
        return;
    (_first ? _second : _first) = Finger{event.Pointer, event.Position};
    if (!IsPinching() || !event.Camera)
        return;
    UpdateState(*_first, *_second, event);
    Tell([pinch = _pinch](IPinchInputHandler& handler) { handler.OnPinchStart(pinch); });
}

void PinchInputModule::OnDrag(const PointerEvent& event)
{
    if (!IsPinching() || (event.Pointer != _first->Id && event.Pointer != _second->Id))
        return;
    (event.Pointer == _first->Id ? _first : _second)->PosScreen = event.Position;
    if (!event.Camera)
        return;
    UpdateState(*_first, *_second, event);
    Tell([pinch = _pinch](IPinchInputHandler& handler) { handler.OnPinchChange(pinch); });
}

void PinchInputModule::OnPointerUp(const PointerEvent& event)
{
    // The copies keep both fingers for the last report, since one slot is emptied before it.
    const std::optional<Finger> first = _first, second = _second;
    if (first && event.Pointer == first->Id)
        _first.reset();
    else if (second && event.Pointer == second->Id)
        _second.reset();
    if (!first || !second || IsPinching())
        return;
    if (event.Camera) {
        UpdateState(*first, *second, event);
        Tell([pinch = _pinch](IPinchInputHandler& handler) { handler.OnPinchEnd(pinch); });
    }
    // Cleared even when no camera allowed an end to be told, so that the next pinch does not start
    // from old gaps.
    _pinch = {};
}

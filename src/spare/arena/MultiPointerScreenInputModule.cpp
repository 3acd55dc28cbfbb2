#include "spare/arena/MultiPointerScreenInputModule.h"

#include <algorithm>

using Fingers = InputHandlers<IMultiPointerInputHandler>;
using Wheel = InputHandlers<IScrollWheelHandler>;

void MultiPointerScreenInputModule::OnPointerDown(const PointerEvent& event)
{
    if (_pointers.size() >= NumPointersToTrack ||
        std::ranges::find(_pointers, event.Pointer, &TrackedPointer::PointerId) != _pointers.end())
        return;
    const TrackedPointer added{event.Pointer, event.Position};
    _pointers.push_back(added);
    Fingers::Tell([&](IMultiPointerInputHandler& handler) { handler.OnPointerAdded(added); });
}

void MultiPointerScreenInputModule::OnPointerUp(const PointerEvent& event)
{
    const auto found = std::ranges::find(_pointers, event.Pointer, &TrackedPointer::PointerId);
    if (found == _pointers.end())
        return;
    const TrackedPointer removed = *found;
    _pointers.erase(found);
    Fingers::Tell([&](IMultiPointerInputHandler& handler) { handler.OnPointerRemoved(removed); });
}

void MultiPointerScreenInputModule::OnDrag(const PointerEvent& event)
{
    const auto found = std::ranges::find(_pointers, event.Pointer, &TrackedPointer::PointerId);
    if (found == _pointers.end())
        return;
    found->PrevPosScreen = std::exchange(found->CurPosScreen, event.Position);
    found->HasMoved = true;
    NotifyOfChange();
}

void MultiPointerScreenInputModule::NotifyOfChange()
{
    const std::vector<TrackedPointer> pointers = _pointers;
    Fingers::Tell([&](IMultiPointerInputHandler& handler) { handler.OnPointersMoved(pointers); });
}

void MultiPointerScreenInputModule::OnWheel(const PointerEvent& event)
{
    if (event.Wheel.Y != 0)
        Wheel::Tell([&](IScrollWheelHandler& handler) { handler.OnScrolled(event.Wheel.Y); });
}

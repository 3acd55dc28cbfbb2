/*
 * Gathers pointer events into one MapCursorInfo, which is published at events and can also be read
 * at any time. The handlers set the position and the flags of press and release, Update looks
 * again at what lies below a resting mouse, and LateUpdate ends the frame by clearing what lasts
 * only that long. From a left press until its end, events of other pointers are ignored.
 */
#include "editor/input/MapTouchCatcher.h"

#include "editor/input/MapRaycaster.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"

namespace QvEd
{
void MapTouchCatcher::Inject(Container& services)
{
    _input = &services.Get<Input>();
    _raycaster = &services.Get<MapRaycaster>();
}

void MapTouchCatcher::Follow(Vector2 position)
{
    // A pointer that leaves and comes back within one frame keeps its place: this takes back the
    // exit.
    _hasLeft = false;
    _info.ScreenPos = position;
    _info.WorldPos = _raycaster->GetGroundPos(position);
    _info.Coord = _raycaster->TryGetConstrainedTileCoord(position);
}

// The map may also move below a mouse that rests.
void MapTouchCatcher::Update()
{
    if (_info.ScreenPos && _input->Mouse().IsPresent && _input->Touches().empty())
        Follow(_input->Mouse().Position);
}

void MapTouchCatcher::LateUpdate()
{
    _info.OnPressed = false;
    // Pressing ends here and not at the release, so a press and release within one frame leave all
    // three flags set until now.
    if (std::exchange(_info.OffPressed, false))
        _info.Pressing = false;
    if (!std::exchange(_hasLeft, false))
        return;
    _info.ScreenPos.reset();
    _info.WorldPos.reset();
    _info.Coord.reset();
    OnCursorUpdated.Publish(_info);
}

bool MapTouchCatcher::Heeds(const PointerEvent& event) const
{
    return !_info.Pressing || event.Pointer == _pressing;
}

void MapTouchCatcher::OnPointerEnter(const PointerEvent& event)
{
    if (!Heeds(event))
        return;
    Follow(event.Position);
    OnCursorUpdated.Publish(_info);
}

void MapTouchCatcher::OnPointerExit(const PointerEvent& event)
{
    _hasLeft |= Heeds(event);
}

void MapTouchCatcher::OnPointerDown(const PointerEvent& event)
{
    if (!Heeds(event))
        return;
    Follow(event.Position);
    // Follow has just filled both positions, so they can be read; the tile may be none, beside the
    // map.
    _info.DragStartScreenPos = *_info.ScreenPos;
    _info.DragStartWorldPos = *_info.WorldPos;
    _info.DragStartCoord = _info.Coord;
    if (event.Button == PointerButton::Left) {
        _pressing = event.Pointer;
        _info.OnPressed = _info.Pressing = true;
        // A press in the same frame as a release takes the release back, or LateUpdate would end
        // the new press.
        _info.OffPressed = false;
    }
    OnCursorUpdated.Publish(_info);
}

void MapTouchCatcher::OnPointerUp(const PointerEvent& event)
{
    if (!Heeds(event))
        return;
    // Noted before OnDrag, which returns early when the pointer is no longer over the map: the
    // press has to end there, too.
    _info.OffPressed |= event.Button == PointerButton::Left;
    OnDrag(event);
}

void MapTouchCatcher::OnDrag(const PointerEvent& event)
{
    if (!Heeds(event) || !event.IsOver(Object()))
        return;
    Follow(event.Position);
    OnCursorUpdated.Publish(_info);
}
} // namespace QvEd

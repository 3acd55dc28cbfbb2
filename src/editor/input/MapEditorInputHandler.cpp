#include "editor/input/MapEditorInputHandler.h"

#include "base/Clock.h"
#include "editor/input/MapTouchCatcher.h"
#include "editor/map/MapEditorSession.h"
#include "editor/map/MapEditorUndoManager.h"
#include "editor/tools/MapEditorTools.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "stage/camera/StandardIsometricCameraController.h"
#include "stage/input/GroundPoint.h"

namespace QvEd
{
namespace
{
// Who drags the middle of the picture off the map would not find the way back. Where it is off already, it may stay.
float KeepOnMap(float wanted, float present, int side)
{
    return std::clamp(wanted, std::min(present, 0.0f), std::max(present, float(side)));
}
} // namespace

void MapEditorInputHandler::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
    _input = &services.Get<Input>();
    _session = &services.Get<MapEditorSession>();
    _tools = &services.Get<MapEditorTools>();
    _undoManager = &services.Get<MapEditorUndoManager>();
    _touch = &services.Get<MapTouchCatcher>();
    _clock = &services.Get<Clock>();
    _screen = &services.Get<Screen>();
}

void MapEditorInputHandler::Start()
{
    _session->OnMapChanged.Subscribe([this] { ResetCamera(); }).AddTo(*this);
    ResetCamera();
}

void MapEditorInputHandler::ResetCamera()
{
    const TileMap& tiles = _session->Map().Tiles;
    const auto width = float(tiles.Width()), depth = float(tiles.Depth());
    LookAt({float(tiles.Width() / 2), 0, float(tiles.Depth() / 2)}, NearestFirstZoom);
    const Rectangle screen{0, 0, _screen->Size().X, _screen->Size().Y};
    const auto isSeen = [&](const Vector3& corner) { return screen.Contains(*_camera->WorldToScreen(corner)); };
    while (_zoomIndex + 1 < int(ZoomHeights.size()) &&
           !(isSeen({}) && isSeen({width, 0, 0}) && isSeen({0, 0, depth}) && isSeen({width, 0, depth})))
        Zoom(1);
}

void MapEditorInputHandler::LookAt(const Vector3& place, int zoomIndex)
{
    _lookAt = place;
    _zoomIndex = zoomIndex;
    PlaceCamera();
}

void MapEditorInputHandler::KeepLeftOf(float screenX, const Vector3& place)
{
    const Vector2 seen = *_camera->WorldToScreen(place);
    if (seen.X <= screenX)
        return;
    _lookAt = _lookAt + place - GroundPoint(*_camera, {screenX, seen.Y});
    PlaceCamera();
}

void MapEditorInputHandler::PlaceCamera()
{
    constexpr Vector3 direction = StandardIsometricCameraController::DefaultIsoViewDirection;
    const float distance = ZoomHeights[std::size_t(_zoomIndex)] / _camera->FieldOfView * 60;
    _camera->Aim(_lookAt - direction * distance, direction);
}

void MapEditorInputHandler::Zoom(int steps)
{
    _zoomIndex = std::clamp(_zoomIndex + steps, 0, int(ZoomHeights.size()) - 1);
    PlaceCamera();
}

void MapEditorInputHandler::DragTo(Vector2 position)
{
    if (_lastScreenPosition) {
        const Vector3 way = GroundPoint(*_camera, position) - GroundPoint(*_camera, *_lastScreenPosition);
        const TileMap& tiles = _session->Map().Tiles;
        _lookAt = {KeepOnMap(_lookAt.X - way.X, _lookAt.X, tiles.Width()), 0,
                   KeepOnMap(_lookAt.Z - way.Z, _lookAt.Z, tiles.Depth())};
        PlaceCamera();
    }
    _lastScreenPosition = position;
}

void MapEditorInputHandler::Update()
{
    if (_input->Mouse().IsHeld(PointerButton::Middle) && (_touch->CurrentInfo().ScreenPos || _lastScreenPosition))
        DragTo(_input->Mouse().Position);
    else if (!_input->Touches().empty())
        FollowFingers();
    else
        _lastScreenPosition.reset();

    const float wheel = _input->Mouse().Wheel.Y;
    if (std::abs(wheel) > 0.1f && _touch->CurrentInfo().ScreenPos)
        Zoom(wheel < 0 ? 1 : -1);
}

void MapEditorInputHandler::FollowFingers()
{
    const Touches& touches = _input->Touches();
    if (_touch->CurrentInfo().OnPressed) {
        _pressed = _clock->UnscaledTime();
        _stepBeforePress = _undoManager->NewestStep();
    }
    const bool startsOrEnds = std::ranges::any_of(touches, [](const Touch& touch) {
        return touch.Phase != TouchPhase::Moved && touch.Phase != TouchPhase::Stationary;
    });
    if (startsOrEnds) {
        _lastScreenPosition.reset();
        _pinchWidth.reset();
    }
    if (touches.size() > 1)
        TakeBackPress();
    else if (_tools->IsHoldingOne() || !_touch->CurrentInfo().Pressing)
        return;

    Vector2 middle;
    for (const Touch& touch : touches)
        middle += touch.Position / float(touches.size());
    DragTo(middle);
    if (touches.size() > 1)
        Pinch();
}

// The first of two fingers meant to move the map, not to paint.
void MapEditorInputHandler::TakeBackPress()
{
    constexpr double secondsBetweenFingers = 0.3;
    if (!_touch->CurrentInfo().Pressing)
        return;
    _touch->EndPress();
    if (_clock->UnscaledTime() - _pressed < secondsBetweenFingers && _undoManager->NewestStep() != _stepBeforePress)
        _undoManager->Undo();
}

void MapEditorInputHandler::Pinch()
{
    constexpr float step = 1.2f;
    const float width = Distance(_input->Touches()[0].Position, _input->Touches()[1].Position);
    if (!_pinchWidth)
        _pinchWidth = width;
    else if (width > *_pinchWidth * step || width < *_pinchWidth / step) {
        Zoom(width > *_pinchWidth ? -1 : 1);
        _pinchWidth = width;
    }
}
} // namespace QvEd

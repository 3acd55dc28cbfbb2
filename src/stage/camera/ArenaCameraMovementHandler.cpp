#include "stage/camera/ArenaCameraMovementHandler.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/input/Screen.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"
#include "stage/camera/IFieldCover.h"
#include "stage/input/GroundPoint.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
// Fingers zoom in small steps, which follow them at once. The wheel's steps are large and would jump: they glide.
constexpr float LargeStep = 0.08f;
constexpr float GlideSpeed = 14; // the share of what is left that goes in a second
constexpr float Arrived = 0.002f;
constexpr float BesideCard = 16; // points: who begins there meant the card
} // namespace

void ArenaCameraMovementHandler::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _camera = &services.Get<Camera>();
    _screen = &services.Get<Screen>();
    _input = &services.Get<IWorldGestureInput>();
    _view = &services.Get<ArenaCameraViewController>();
    _composer = &services.Get<CameraComposer>();
    _interactableCameraLayer = &services.Get<CameraOrientationLayer>();
}

void ArenaCameraMovementHandler::Start()
{
    _input->AddHandler(*this);
    _cards = Object().Services().Find<IFieldCover>(); // which is made after the camera
}

bool ArenaCameraMovementHandler::TakeOver()
{
    if (!_composer->IsActiveLayer(*_interactableCameraLayer))
        return false;
    _view->ClearActiveCameraMove();
    return true;
}

void ArenaCameraMovementHandler::OnTapGesture(const WorldGestureTap& tap)
{
    if (tap.IsSecond && TakeOver())
        _view->ReturnHome();
}

void ArenaCameraMovementHandler::OnStartTranslateGesture(const WorldGestureTranslate& gesture)
{
    const float margin = BesideCard * _screen->PixelsPerPoint;
    const auto isNear = [&](const Rectangle& card) { return card.Inset(-margin).Contains(gesture.PressPosScreen); };
    _hasMissedCard = _cards && std::ranges::any_of(_cards->CardPlaces(), isNear);
}

void ArenaCameraMovementHandler::OnUpdateTranslateGesture(const WorldGestureTranslate& gesture)
{
    if (_hasMissedCard || !TakeOver())
        return;
    _hasMoved = true;
    _view->CameraController().TranslateBy({-gesture.DeltaCentroidPosWorld.X, 0, -gesture.DeltaCentroidPosWorld.Z});
}

void ArenaCameraMovementHandler::OnUpdateZoomGesture(const WorldGestureScale& gesture)
{
    if (!TakeOver())
        return;
    _hasMoved = true;
    if (std::abs(gesture.ScaleFactor - 1) < LargeStep)
        return ZoomAround(gesture.CentroidPosScreen, gesture.ScaleFactor);
    _zoomAround = gesture.CentroidPosScreen;
    _zoomLeft *= gesture.ScaleFactor;
}

void ArenaCameraMovementHandler::Update()
{
    if (_zoomLeft != 1)
        Glide();
    else if (_hasMoved && !_input->IsTouched()) {
        _hasMoved = false;
        if (_composer->IsActiveLayer(*_interactableCameraLayer))
            _view->ReturnToField();
    }
}

void ArenaCameraMovementHandler::Glide()
{
    const float share = 1 - std::exp(-GlideSpeed * _clock->UnscaledFrameTime());
    const float step = std::abs(_zoomLeft - 1) < Arrived ? _zoomLeft : std::pow(_zoomLeft, share);
    _zoomLeft = step == _zoomLeft ? 1 : _zoomLeft / step;
    if (_composer->IsActiveLayer(*_interactableCameraLayer))
        ZoomAround(_zoomAround, step);
}

void ArenaCameraMovementHandler::ZoomAround(Vector2 screen, float factor)
{
    const Vector3 before = GroundPoint(*_camera, screen);
    _view->CameraController().ScaleBy(factor);
    _view->CameraController().TranslateBy(before - GroundPoint(*_camera, screen));
}

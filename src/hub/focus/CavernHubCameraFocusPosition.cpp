#include "hub/focus/CavernHubCameraFocusPosition.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Scalar.h"
#include "hub/focus/CavernHubFocusable.h"
#include "stage/camera/CameraDirectionService.h"
#include "stage/camera/StandardIsometricCameraController.h"

namespace
{
constexpr float SecondsToComeCloser = 0.25f;
} // namespace

void CavernHubCameraFocusPosition::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _camera = &services.Get<Camera>();
    _screen = &services.Get<Screen>();
    _camComposer = services.Get<CameraComposer>();
    _layer.Priority = CameraLayerPriority;
    _layer.EaseApply = _layer.EaseRemove = {EaseOutSine, FixedTimeEaseDurationModulator(SecondsToComeCloser)};

    auto& focusable = *Object().Get<CavernHubFocusable>();
    focusable.OnFocused
        .Subscribe([this] {
            _layer.CurrentOrientation.Set(FindOrientation());
            _camComposer->AddOverride(_layer);
            _untilArrived = SecondsToComeCloser;
        })
        .AddTo(*this);
    focusable.OffFocused
        .Subscribe([this] {
            _camComposer->RemoveOverride(_layer);
            _untilArrived.reset();
        })
        .AddTo(*this);
}

void CavernHubCameraFocusPosition::Update()
{
    if (!_untilArrived || (*_untilArrived -= _clock->UnscaledFrameTime()) > 0)
        return;
    _untilArrived.reset();
    OnArrived.Publish();
}

void CavernHubCameraFocusPosition::OnDestroy()
{
    if (_camComposer)
        _camComposer->RemoveOverride(_layer);
}

CameraOrientation CavernHubCameraFocusPosition::FindOrientation() const
{
    const float halfHeight = Distance * std::tan(_camera->FieldOfView / 2 * Pi / 180);
    const float width = 2 * halfHeight * _screen->Size().X / _screen->Size().Y;
    const Vector3 seen = CamLookAtOffset + Vector3{width * ShareAside, 0, 0};
    const Vector3 focalPoint = Object().Position() + CameraDirectionService::TransformOffsetToCameraDirectionxZ(seen);
    return CameraOrientation::LookAt(focalPoint - StandardIsometricCameraController::DefaultIsoViewDirection * Distance,
                                     focalPoint);
}

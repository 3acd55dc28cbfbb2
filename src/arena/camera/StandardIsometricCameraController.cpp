#include "arena/camera/StandardIsometricCameraController.h"

#include "engine/input/Screen.h"

StandardIsometricCameraController::StandardIsometricCameraController(CameraOrientationLayer& layer,
                                                                     const Screen& screen)
    : _layer(layer)
{
    _layer.CurrentOrientation.Set(CameraOrientation::LookAt(DefaultIsoViewDirection * -60, {}));
    const Vector2 size = screen.Size();
    if (size.X > 0 && size.Y > 0) {
        _minZoomDist *= 1.7777778f * size.Y / size.X;
        _maxZoomDist *= 1.7777778f * size.Y / size.X;
    }
}

float StandardIsometricCameraController::CurrentZoomDist() const
{
    return Distance(CurrentOrientation().Position, CurrentOrientation().FocalPoint);
}

void StandardIsometricCameraController::LookAt(const Vector3& focalPoint, std::optional<float> eyeDistance)
{
    const Vector3 back = CurrentOrientation().ViewDirection * -eyeDistance.value_or(CurrentZoomDist());
    _layer.CurrentOrientation.Set(CameraOrientation::LookAt(focalPoint + back, focalPoint));
}

void StandardIsometricCameraController::TranslateBy(const Vector3& offset)
{
    _layer.CurrentOrientation.Set(CurrentOrientation().AddOffset(offset));
}

void StandardIsometricCameraController::ScaleBy(float factor)
{
    LookAt(CurrentOrientation().FocalPoint, std::clamp(CurrentZoomDist() * factor, _minZoomDist, _maxZoomDist));
}

#include "stage/camera/StandardIsometricCameraController.h"

#include "engine/input/Screen.h"
#include "stage/camera/ICameraBoundsProvider.h"

namespace
{
constexpr float FirstZoomDist = 60;
constexpr float MinZoomDist = 30; // on a screen of 16:9
constexpr float MaxZoomDist = 120;
constexpr float UsualAspect = 16 / 9.0f;

// A narrow screen stands further off, so that as much of the map fits into its width.
float AspectCorrection(Vector2 screen)
{
    return screen.X > 0 && screen.Y > 0 ? UsualAspect * screen.Y / screen.X : 1;
}
} // namespace

StandardIsometricCameraController::StandardIsometricCameraController(CameraOrientationLayer& layer,
                                                                     const Screen& screen,
                                                                     const ICameraBoundsProvider* bounds)
    : _layer(layer), _screen(screen), _bounds(bounds)
{
    SetOrientation(CameraOrientation::LookAt(DefaultIsoViewDirection * -FirstZoomDist, {}));
}

float StandardIsometricCameraController::CurrentZoomDist() const
{
    return Distance(CurrentOrientation().Position, FocalPoint());
}

void StandardIsometricCameraController::LookAt(const Vector3& focalPoint, std::optional<float> eyeDistance)
{
    _farthestAsked = std::max(_farthestAsked, eyeDistance.value_or(0));
    const Vector3 back = CurrentOrientation().ViewDirection * -eyeDistance.value_or(CurrentZoomDist());
    SetOrientation(CameraOrientation::LookAt(focalPoint + back, focalPoint));
}

void StandardIsometricCameraController::TranslateBy(const Vector3& offset)
{
    const Vector3 wanted = FocalPoint() + offset;
    const Vector3 allowed = _bounds ? _bounds->Bounds().Nearest(wanted) : wanted;
    SetOrientation(CurrentOrientation().AddOffset(allowed - FocalPoint()));
}

void StandardIsometricCameraController::ScaleBy(float factor)
{
    const float correction = AspectCorrection(_screen.Size());
    LookAt(FocalPoint(), std::clamp(CurrentZoomDist() * factor, MinZoomDist * correction,
                                    std::max(MaxZoomDist * correction, _farthestAsked)));
}

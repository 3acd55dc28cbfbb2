#pragma once
#include "stage/camera/CameraOrientationLayer.h"

class ICameraBoundsProvider;
class Screen;

// Moves a layer over the ground and to and fro, always at the same slant.
class StandardIsometricCameraController
{
public:
    static constexpr Vector3 DefaultIsoViewDirection{0.57735026f, -0.57735026f, 0.57735026f};

    // Without bounds it may go anywhere.
    StandardIsometricCameraController(CameraOrientationLayer& layer, const Screen& screen,
                                      const ICameraBoundsProvider* bounds = nullptr);

    const CameraOrientation& CurrentOrientation() const { return _layer.CurrentOrientation.Value(); }
    const Vector3& FocalPoint() const { return CurrentOrientation().FocalPoint; }
    float CurrentZoomDist() const;

    void SetOrientation(const CameraOrientation& orientation) { _layer.CurrentOrientation.Set(orientation); }
    void LookAt(const Vector3& focalPoint, std::optional<float> eyeDistance = {});
    void TranslateBy(const Vector3& offset); // slides along the bounds
    void ScaleBy(float factor);              // of the distance, within limits that every distance asked for widens

private:
    CameraOrientationLayer& _layer;
    const Screen& _screen;
    const ICameraBoundsProvider* _bounds;
    float _farthestAsked = 0; // so that fingers can come back to a view of a large map
};

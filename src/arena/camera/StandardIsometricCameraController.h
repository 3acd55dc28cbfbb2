#pragma once
#include "arena/camera/CameraOrientationLayer.h"

#include <optional>

class Screen;

// Moves a layer over the ground and to and fro, always at the same slant.
class StandardIsometricCameraController
{
public:
    static constexpr Vector3 DefaultIsoViewDirection{0.57735026f, -0.57735026f, 0.57735026f};

    StandardIsometricCameraController(CameraOrientationLayer& layer, const Screen& screen);

    const CameraOrientation& CurrentOrientation() const { return _layer.CurrentOrientation.Value(); }
    float CurrentZoomDist() const;
    void LookAt(const Vector3& focalPoint, std::optional<float> eyeDistance = {});
    void TranslateBy(const Vector3& offset);
    void ScaleBy(float factor);

private:
    CameraOrientationLayer& _layer;
    float _minZoomDist = 30;
    float _maxZoomDist = 120;
};

#pragma once
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "stage/camera/IVirtualCameraAdapter.h"

// A camera of a scene.
class SimpleVirtualCameraAdapter final : public IVirtualCameraAdapter
{
public:
    explicit SimpleVirtualCameraAdapter(Camera& camera) : _cam(camera) {}

    Vector3 PositionCamera() const override { return _cam.Object().Position(); }
    Vector3 ViewDirection() const override { return _cam.Forward(); }
    void SetOrientation(const CameraOrientation& orientation) override
    {
        _cam.Aim(orientation.Position, orientation.ViewDirection);
    }

private:
    Camera& _cam;
};

#pragma once
#include "arena/camera/StandardIsometricCameraController.h"
#include "engine/scene/Component.h"

#include <memory>

// The camera of the battle, above the player's own layer.
class ArenaCameraViewController final : public Component
{
public:
    void Inject(Container& services) override;

    Vector3 ViewDirection() const { return _camController->CurrentOrientation().ViewDirection; }
    StandardIsometricCameraController& CameraController() const { return *_camController; }

private:
    std::unique_ptr<StandardIsometricCameraController> _camController;
};

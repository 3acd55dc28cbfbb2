#pragma once
#include "engine/scene/Component.h"
#include "stage/camera/CameraComposer.h"

class Camera;
class Screen;

// Brings the camera closer while its object is focused.
class CavernHubCameraFocusPosition final : public Component
{
public:
    int CameraLayerPriority = 10;     // set by the template, like what follows
    float Distance = 32;              // of the camera, which keeps its slant
    Vector3 CamLookAtOffset{0, 1, 0}; // as it is seen: to the right, up, away
    float ShareAside = 0;             // of the screen's width, by which the object stands left of the middle

    void Inject(Container& services) override;
    void OnDestroy() override;

private:
    CameraOrientation FindOrientation() const;

    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    Handle<CameraComposer> _camComposer;
    CameraOrientationLayer _layer;
};

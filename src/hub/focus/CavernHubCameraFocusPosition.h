#pragma once
#include "engine/scene/Component.h"
#include "reactive/Event.h"
#include "stage/camera/CameraComposer.h"

class Camera;
class Clock;
class Screen;

// Brings the camera closer while its object is focused.
class CavernHubCameraFocusPosition final : public Component
{
public:
    int CameraLayerPriority = 10;     // set by the template, like what follows
    float Distance = 32;              // of the camera, which keeps its slant
    Vector3 CamLookAtOffset{0, 1, 0}; // as it is seen: to the right, up, away
    float ShareAside = 0;             // of the screen's width, by which the object stands left of the middle

    Event<> OnArrived; // it is there, and its object still focused

    void Inject(Container& services) override;
    void Update() override;
    void OnDestroy() override;

private:
    CameraOrientation FindOrientation() const;

    const Clock* _clock = nullptr;
    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    Handle<CameraComposer> _camComposer;
    CameraOrientationLayer _layer;
    std::optional<float> _untilArrived; // in seconds, while it comes closer
};

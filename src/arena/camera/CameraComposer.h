#pragma once
#include "arena/camera/CameraLayerTransition.h"
#include "engine/scene/Component.h"

#include <vector>

class Camera;
class Clock;

// Places the scene's camera. Whoever wants it somewhere adds a layer; the one with the highest priority is shown, and
// where a layer has an ease, the camera glides there. Layers belong to whoever made them, and are removed before they
// end.
class CameraComposer final : public Component
{
public:
    Vector3 PositionOffset; // added to whatever is shown: the ground shakes

    void AddOverride(CameraOrientationLayer& layer);
    void RemoveOverride(CameraOrientationLayer& layer);

    bool IsActiveLayer(const CameraOrientationLayer& layer) const; // none is while the camera glides
    bool IsTransitioning() const { return _transition.has_value(); }

    void Inject(Container& services) override;
    void LateUpdate() override;

private:
    struct Override {
        CameraOrientationLayer* Layer;
        Disposable Following; // of layers that the picture follows within the frame
    };

    void GoTo(const CameraOrientationLayer& layer, const CameraOrientationLayer* from,
              const std::optional<EaseAction>& ease);
    void Show();

    Camera* _camera = nullptr;
    const Clock* _clock = nullptr;
    std::vector<Override> _overrides; // the highest priority last
    std::optional<CameraLayerTransition> _transition;
    CameraOrientation _shown; // without the offset
};

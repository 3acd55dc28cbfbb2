#pragma once
#include "engine/scene/Component.h"
#include "stage/camera/CameraLayerTransition.h"
#include "stage/camera/CameraOffset.h"

#include <vector>

class Clock;
class IVirtualCameraAdapter;

// Places the scene's camera. Whoever wants it somewhere adds a layer; the one with the highest priority is shown, and
// where a layer has an ease, the camera glides there. Layers belong to whoever made them, and are removed before they
// end.
class CameraComposer final : public Component
{
public:
    void AddOverride(CameraOrientationLayer& layer);
    void RemoveOverride(CameraOrientationLayer& layer);

    // Offsets add up. Like layers they belong to whoever made them.
    void AddOffset(const CameraOffset& offset) { _globalOffsets.push_back(&offset); }
    void RemoveOffset(const CameraOffset& offset) { std::erase(_globalOffsets, &offset); }

    // While the camera glides none is, unless the two between which it does shall count.
    bool IsActiveLayer(const CameraOrientationLayer& layer, bool includeTransitioning = false) const;
    bool IsTransitioning() const { return _transition.has_value(); }

    void Inject(Container& services) override;
    void LateUpdate() override;

private:
    struct Override {
        CameraOrientationLayer* Layer;
        Disposable Following; // of layers that the picture follows within the frame
    };

    void GoTo(const CameraOrientationLayer& layer, const CameraOrientationLayer* from,
              const std::optional<EaseAction>& ease, bool isLeaving);
    void Show();

    IVirtualCameraAdapter* _cam = nullptr;
    const Clock* _clock = nullptr;
    std::vector<Override> _overrides; // the highest priority last
    std::vector<const CameraOffset*> _globalOffsets;
    std::optional<CameraLayerTransition> _transition;
    const CameraOrientationLayer* _glidesFrom = nullptr; // perhaps gone: only to compare
    CameraOrientation _shown;                            // without offsets
};

#pragma once
#include "arena/camera/CameraOrientationLayer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"

#include <vector>

class Camera;

// Places the camera as the layer of the highest priority says. Layers belong to whoever made them, and are removed
// before they end.
class CameraComposer final : public Component
{
public:
    void Inject(Container& services) override;
    void LateUpdate() override;

    void AddOverride(CameraOrientationLayer& layer);
    void RemoveOverride(CameraOrientationLayer& layer);
    bool IsActiveLayer(const CameraOrientationLayer& layer, bool includeTransitioning) const;

private:
    Handle<Camera> _camera;
    std::vector<CameraOrientationLayer*> _overrides; // the highest priority last
};

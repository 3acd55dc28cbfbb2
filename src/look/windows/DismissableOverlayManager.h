#pragma once
#include "engine/scene/Component.h"

#include <vector>

class UIDismissableFullscreenOverlay;

// Raises overlays, each above those that are open.
class DismissableOverlayManager final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    UIDismissableFullscreenOverlay& RaiseOverlay(SceneObject& content, bool destroyContentOnDismiss = true);

    void Inject(Container& services) override { _services = &services; }

private:
    void Forget(const UIDismissableFullscreenOverlay& overlay);

    Container* _services = nullptr;
    int _highestSortingOrder = 0;
    std::vector<Handle<UIDismissableFullscreenOverlay>> _overlays; // the newest last
};

#pragma once
#include "engine/ui/UIRect.h"

// Takes the panels of what stands in the hub into one place of the screen.
class CavernHubUIPanelManager final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    UIRect& UIContainerTransform() const { return Rect(); }
    void ShowPanel(SceneObject& root) { root.SetParent(&Object()); }
};

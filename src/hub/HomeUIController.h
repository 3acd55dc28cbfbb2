#pragma once
#include "engine/scene/Component.h"

class NavPanel;

// Keeps the hub there while the player can see it: in the first room of the menu, and before its stall.
class HomeUIController final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    // Set by the template, like what follows. While the menu ends, some may be gone before others.
    Handle<SceneObject> CavernHub;
    Handle<SceneObject> Sea;  // behind the other rooms
    Handle<SceneObject> Tabs; // which would cover the stall
    const NavPanel* Stall = nullptr;

    void Inject(Container& services) override;
};

#pragma once
#include "engine/scene/Component.h"

class NavPanel;

// Keeps the hub there while the player can see it: in the first room of the menu, and before its stall.
class HomeUIController final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* CavernHub = nullptr; // set by the template, like what follows
    SceneObject* Sea = nullptr;       // behind the other rooms
    SceneObject* Tabs = nullptr;      // which would cover the stall
    const NavPanel* Stall = nullptr;

    void Inject(Container& services) override;
};

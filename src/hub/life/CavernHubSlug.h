#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

// One of the player's slugs in the hub. Tapped, it shows what it can do.
class CavernHubSlug final : public Component, public IPressHandler
{
public:
    void UseAbility();
    void OnPointerPress(const PointerEvent& /*event*/) override { UseAbility(); }
    bool TakesQuickPresses() const override { return true; }
};

#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

#include <optional>

// One of the player's slugs in the hub. Tapped, it shows what it can do.
class CavernHubSlug final : public Component, public IPressHandler
{
public:
    void UseAbility(std::optional<Vector3> posTarget = {}); // towards it, or where it looks
    void TakeDamage();
    void OnPointerPress(const PointerEvent& /*event*/) override { UseAbility(); }
    bool TakesQuickPresses() const override { return true; }
};

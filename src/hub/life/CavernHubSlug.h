#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

#include <optional>
#include <string>

class LocalProfile;

// One of the player's slugs in the hub. Tapped, it shows what it can do.
class CavernHubSlug final : public Component, public IPressHandler
{
public:
    std::string Kind; // set by the template

    void UseAbility(std::optional<Vector3> posTarget = {}); // towards it, or where it looks
    void TakeDamage();
    void OnPointerPress(const PointerEvent& /*event*/) override { UseAbility(); }
    bool TakesQuickPresses() const override { return true; }

    void Inject(Container& services) override;
    void OnEnable() override; // the player has come home, and may have used it up or sold it meanwhile

private:
    const LocalProfile* _player = nullptr;
};

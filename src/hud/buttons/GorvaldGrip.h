#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

class ArenaUIHUD;
class UIMoveGorvaldHUDButton;
class WorldGestureInputModule;

// Who drags the player's Gorvald himself drags his card. Stands beside the gestures, which take all that is dragged on
// the field.
class GorvaldGrip final : public Component, public IDragHandler
{
public:
    void Inject(Container& services) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    bool IsOnOwnGorvald(const PointerEvent& event) const; // where it began

    const ArenaUIHUD* _hud = nullptr;
    WorldGestureInputModule* _gestures = nullptr;
    UIMoveGorvaldHUDButton* _card = nullptr; // while he is dragged
    int _pointer = 0;                        // that does it
};

#pragma once
#include "engine/scene/Component.h"
#include "reactive/Event.h"

class DismissableOverlayManager;
class UIDismissableFullscreenOverlay;

// Lets its object raise an overlay for itself.
class UIDismissableOverlayMarker final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    bool DestroyOnDismiss = true; // set by the template, like the next one
    bool RaiseOnStart = false;
    Event<> OnOverlayDismissed;

    void RaiseOverlay(); // nothing while one is there
    void DismissOverlay();
    bool Dismissable() const { return _dismissable; } // by a tap beside the object
    void SetDismissable(bool dismissable);

    void Inject(Container& services) override;
    void Start() override;

private:
    DismissableOverlayManager* _overlays = nullptr;
    Handle<UIDismissableFullscreenOverlay> _overlay;
    bool _dismissable = true;
};

#pragma once
#include "look/tooltips/UITooltip.h"

class DismissableOverlayManager;
class Templates;

// Shows tooltips above everything. Each is a template at the address "Tooltips/" and its id.
class ModalTooltipFactory final : public Component
{
public:
    // None when the player does not want to see it any more, or when there is no such tooltip.
    UITooltip* TryShow(const UITooltip::Config& config);

    void Inject(Container& services) override;

private:
    Container* _services = nullptr;
    TooltipMemory* _memory = nullptr;
    const Templates* _templates = nullptr;
    DismissableOverlayManager* _overlays = nullptr;
};

/*
 * Opens a tooltip by its id: it asks the memory, finds the template, builds the tooltip with its
 * config and lays it on an overlay. A refusal, an unknown id or a standard exception while
 * building gives null, so callers must check the result.
 */
#include "look/tooltips/ModalTooltipFactory.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "engine/container/Templates.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/UIDismissableFullscreenOverlay.h"
#include "look/windows/UIWindow.h"

void ModalTooltipFactory::Inject(Container& services)
{
    _services = &services;
    _memory = &services.Get<TooltipMemory>();
    _templates = &services.Get<Templates>();
    _overlays = &services.Get<DismissableOverlayManager>();
}

UITooltip* ModalTooltipFactory::TryShow(const UITooltip::Config& config)
{
    if (!_memory->ShouldShow(config.TooltipId))
        return nullptr;
    const Template* found = _templates->Find("Tooltips/" + config.TooltipId);
    // An unknown id is passed over without a log entry, unlike a failure while building.
    if (!found)
        return nullptr;
    try {
        auto* tooltip = _services->Instantiate<UITooltip>(*found, &_overlays->Object(), config);
        auto& overlay = _overlays->RaiseOverlay(tooltip->Object());
        overlay.Dismissable = false; // a tap beside it does nothing
        // The overlay ignores taps beside the window, so it is tied to the window's own dismissal.
        tooltip->Window->OnDismissed.Subscribe([&overlay] { overlay.Dismiss(); });
        tooltip->Window->Show();
        return tooltip;
    } catch (const std::exception& error) {
        Log::Warning("Failed to load tooltip with id: " + config.TooltipId);
        Log::Error(error.what());
        return nullptr;
    }
}

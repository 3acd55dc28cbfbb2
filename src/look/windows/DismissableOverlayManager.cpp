#include "look/windows/DismissableOverlayManager.h"

#include "engine/container/Container.h"
#include "look/windows/UIDismissableFullscreenOverlay.h"

UIDismissableFullscreenOverlay& DismissableOverlayManager::RaiseOverlay(SceneObject& content,
                                                                        bool destroyContentOnDismiss)
{
    auto& overlay =
        *_services->Instantiate<UIDismissableFullscreenOverlay>(UIDismissableFullscreenOverlayTemplate(), &Object());
    overlay.OnDismissedOverlay.Subscribe([this](UIDismissableFullscreenOverlay& gone) { Forget(gone); });
    _highestSortingOrder += 2;
    overlay.Configure(content, _highestSortingOrder, destroyContentOnDismiss);
    _overlays.emplace_back(overlay);
    return overlay;
}

void DismissableOverlayManager::Forget(const UIDismissableFullscreenOverlay& overlay)
{
    std::erase_if(_overlays, [&overlay](const auto& open) { return !open || open.Get() == &overlay; });
    _highestSortingOrder = 0;
    for (const auto& open : _overlays)
        _highestSortingOrder = std::max(_highestSortingOrder, open->SortingOrder());
}

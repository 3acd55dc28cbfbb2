#include "look/windows/UIDismissableOverlayMarker.h"

#include "engine/container/Container.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/UIDismissableFullscreenOverlay.h"

void UIDismissableOverlayMarker::Inject(Container& services)
{
    _overlays = &services.Get<DismissableOverlayManager>();
}

void UIDismissableOverlayMarker::Start()
{
    if (RaiseOnStart)
        RaiseOverlay();
}

void UIDismissableOverlayMarker::RaiseOverlay()
{
    if (_overlay)
        return;
    _overlay = _overlays->RaiseOverlay(Object(), DestroyOnDismiss);
    _overlay->Dismissable = _dismissable;
    _overlay->OnDismissedOverlay
        .Subscribe([this] {
            _overlay = nullptr;
            OnOverlayDismissed.Publish();
        })
        .AddTo(*this); // its object may be gone before the overlay
}

void UIDismissableOverlayMarker::DismissOverlay()
{
    if (_overlay)
        _overlay->Dismiss();
}

void UIDismissableOverlayMarker::SetDismissable(bool dismissable)
{
    _dismissable = dismissable;
    if (_overlay)
        _overlay->Dismissable = dismissable;
}

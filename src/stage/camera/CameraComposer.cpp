#include "stage/camera/CameraComposer.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "stage/camera/IVirtualCameraAdapter.h"

#include <algorithm>

void CameraComposer::Inject(Container& services)
{
    _cam = &services.Get<IVirtualCameraAdapter>();
    _clock = &services.Get<Clock>();
}

void CameraComposer::AddOverride(CameraOrientationLayer& layer)
{
    const CameraOrientationLayer* before = _overrides.empty() ? nullptr : _overrides.back().Layer;
    const auto place = std::ranges::upper_bound(_overrides, layer.Priority, {},
                                                [](const Override& one) { return one.Layer->Priority; });
    const auto added = _overrides.insert(place, {&layer, {}});
    if (std::next(added) == _overrides.end())
        GoTo(layer, before, layer.EaseApply, false);
    if (!layer.TriggerImmediateCompositionUpdate)
        return;
    const Disposable following = layer.CurrentOrientation.Subscribe([this, &layer] {
        if (IsActiveLayer(layer))
            Show();
    });
    std::ranges::find(_overrides, &layer, &Override::Layer)->Following = following.AddTo(*this);
}

void CameraComposer::RemoveOverride(CameraOrientationLayer& layer)
{
    const auto removed = std::ranges::find(_overrides, &layer, &Override::Layer);
    if (removed == _overrides.end())
        return;
    const bool wasShown = std::next(removed) == _overrides.end();
    removed->Following.Dispose();
    _overrides.erase(removed);
    if (wasShown && !_overrides.empty()) // else the camera stays where it is
        GoTo(*_overrides.back().Layer, &layer, layer.EaseRemove, true);
}

// A glide that is under way is left from where the camera is now.
void CameraComposer::GoTo(const CameraOrientationLayer& layer, const CameraOrientationLayer* from,
                          const std::optional<EaseAction>& ease, bool isLeaving)
{
    if (from && ease) {
        const ReactiveProperty<CameraOrientation> here(_shown);
        const CameraLayerTransition::View start = _transition ? here : from->CurrentOrientation;
        _glidesFrom = _transition ? nullptr : from;
        _transition.emplace(start, layer.CurrentOrientation, *ease, isLeaving);
    } else
        _transition.reset();
    Show();
}

bool CameraComposer::IsActiveLayer(const CameraOrientationLayer& layer, bool includeTransitioning) const
{
    if (_transition && !includeTransitioning)
        return false;
    return (!_overrides.empty() && _overrides.back().Layer == &layer) || (_transition && _glidesFrom == &layer);
}

void CameraComposer::LateUpdate()
{
    if (_transition)
        _transition->Advance(_clock->FrameTime());
    Show();
    if (_transition && _transition->IsFinished())
        _transition.reset();
}

void CameraComposer::Show()
{
    if (_transition)
        _shown = _transition->Shown();
    else if (!_overrides.empty())
        _shown = _overrides.back().Layer->CurrentOrientation.Value();
    else
        return;
    CameraOrientation shaken = _shown;
    for (const CameraOffset* offset : _globalOffsets) {
        shaken.Position += offset->PositionOffset;
        shaken.FocalPoint += offset->PositionOffset;
    }
    _cam->SetOrientation(shaken);
}

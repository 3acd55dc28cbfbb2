#include "arena/camera/CameraComposer.h"

#include "engine/container/Container.h"
#include "engine/draw/Camera.h"

#include <algorithm>

void CameraComposer::Inject(Container& services)
{
    _camera = services.Get<Camera>();
}

void CameraComposer::AddOverride(CameraOrientationLayer& layer)
{
    _overrides.insert(std::ranges::upper_bound(_overrides, layer.Priority, {}, &CameraOrientationLayer::Priority),
                      &layer);
}

void CameraComposer::RemoveOverride(CameraOrientationLayer& layer)
{
    std::erase(_overrides, &layer);
}

bool CameraComposer::IsActiveLayer(const CameraOrientationLayer& layer, bool) const
{
    return !_overrides.empty() && _overrides.back() == &layer;
}

void CameraComposer::LateUpdate()
{
    if (_overrides.empty() || !_camera)
        return;
    const CameraOrientation& shown = _overrides.back()->CurrentOrientation.Value();
    _camera->Aim(shown.Position, shown.ViewDirection);
}

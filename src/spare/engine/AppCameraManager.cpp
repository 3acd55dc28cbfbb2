#include "spare/engine/AppCameraManager.h"

#include "engine/container/Container.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void AppCameraManager::RegisterBaseCamera(Camera& camera, int priority, AppCameraType type)
{
    camera.SetEnabled(false);
    const auto above = std::ranges::upper_bound(_baseCameras, priority, {}, &PriorityCamera::Priority);
    _baseCameras.insert(above, {camera, priority, type});
    Activate(_baseCameras.back());
}

void AppCameraManager::RemoveBaseCamera(const Camera& camera)
{
    std::erase_if(_baseCameras, [&](const PriorityCamera& known) { return known.Camera.Get() == &camera; });
    Activate(_baseCameras.empty() ? PriorityCamera() : _baseCameras.back());
}

void AppCameraManager::Activate(const PriorityCamera& next)
{
    if (next.Camera == _active.Camera)
        return;
    SetCameraActive(std::exchange(_active, next), false);
    SetCameraActive(next, true);
}

void AppCameraManager::SetCameraActive(const PriorityCamera& camera, bool isActive)
{
    if (!camera.Camera)
        return;
    camera.Camera->SetEnabled(isActive);
    if (camera.AppCameraType == AppCameraType::MenuOrGameplay)
        _activeBaseCamera.Set(isActive ? camera.Camera.Get() : nullptr);
}

void ManagedSceneCamera::Inject(Container& services)
{
    _cameras = &services.Get<AppCameraManager>();
}

void ManagedSceneCamera::OnEnable()
{
    _cameras->RegisterBaseCamera(*Object().Get<Camera>(), Priority, CameraType);
}

void ManagedSceneCamera::OnDisable()
{
    _cameras->RemoveBaseCamera(*Object().Get<Camera>());
}

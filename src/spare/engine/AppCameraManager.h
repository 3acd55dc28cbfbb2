#pragma once
#include "engine/draw/Camera.h"
#include "reactive/ReactiveProperty.h"

// Of all cameras that scenes have, only the one with the highest priority is switched on.
class AppCameraManager
{
public:
    enum class AppCameraType { Loading, MenuOrGameplay };
    struct PriorityCamera {
        Handle<::Camera> Camera;
        int Priority = 0;
        AppCameraManager::AppCameraType AppCameraType = AppCameraType::MenuOrGameplay;
    };

    void RegisterBaseCamera(Camera& camera, int priority, AppCameraType type);
    void RemoveBaseCamera(const Camera& camera);

    // The one of a menu or a battle, for who draws above it; null while another one or none is on.
    const ReadOnlyReactiveProperty<Camera*>& ActiveBaseCamera() const { return _activeBaseCamera; }

private:
    void Activate(const PriorityCamera& next);
    void SetCameraActive(const PriorityCamera& camera, bool isActive);

    std::vector<PriorityCamera> _baseCameras; // the highest last
    PriorityCamera _active;
    ReactiveProperty<Camera*> _activeBaseCamera{nullptr};
};

// Registers the camera on its object as long as it is switched on.
class ManagedSceneCamera final : public Component
{
public:
    int Priority = 0; // set by the template, like the next one
    AppCameraManager::AppCameraType CameraType = AppCameraManager::AppCameraType::MenuOrGameplay;

    void Inject(Container& services) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    AppCameraManager* _cameras = nullptr;
};

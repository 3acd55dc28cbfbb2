#include "arena/camera/Nearness.h"

#include "engine/container/Container.h"
#include "engine/draw/Camera.h"

namespace
{
constexpr float NearTile = 90; // units of the interface, of which 1280 × 720 fit
} // namespace

void Nearness::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
}

void Nearness::Update()
{
    const CameraView view = _camera->View();
    const float unit = std::min(view.WindowSize.X / 1280, view.WindowSize.Y / 720);
    const float depth = view.Position.Y / std::max(-view.Forward.Y, 0.01f); // of the ground in the middle
    _isNear = depth > 0 && view.PixelsPerUnit(depth) >= NearTile * unit;
}

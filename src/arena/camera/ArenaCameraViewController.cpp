#include "arena/camera/ArenaCameraViewController.h"

#include "arena/camera/CameraComposer.h"
#include "engine/container/Container.h"
#include "engine/input/Screen.h"

void ArenaCameraViewController::Inject(Container& services)
{
    auto& layer = services.Get<CameraOrientationLayer>();
    _camController = std::make_unique<StandardIsometricCameraController>(layer, services.Get<Screen>());
    services.Get<CameraComposer>().AddOverride(layer);
}

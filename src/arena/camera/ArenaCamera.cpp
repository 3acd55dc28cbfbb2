#include "arena/camera/ArenaCamera.h"

#include "arena/camera/ArenaCameraBounds.h"
#include "arena/camera/ArenaHomeView.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "stage/camera/ArenaCameraMovementHandler.h"
#include "stage/camera/ArenaCameraShakeController.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"

void AddArenaCamera(Scene& scene)
{
    Container& arena = scene.Services();
    SceneObject& object = scene.AddObject("World Camera");
    Camera& camera = object.Add<Camera>();
    camera.FieldOfView = 10;
    camera.Background = Color::Hex(0xa3bd78);
    arena.Bind<Camera>().Instance(camera);

    arena.Bind<ArenaCameraBounds, ICameraBoundsProvider>().Single();
    arena.Bind<CameraOrientationLayer>().Value();
    arena.Get<CameraOrientationLayer>().TriggerImmediateCompositionUpdate = true;
    arena.Bind<CameraComposer>().OnObject(object).Eager();
    arena.Bind<ArenaCameraViewController>().OnObject(object).Single();
    arena.Bind<ArenaHomeView>().OnObject(object).Single(); // made when the battle begins, with its interface there
    arena.Bind<ArenaCameraShakeController>().OnObject(object).Eager();
    arena.Bind<ArenaCameraMovementHandler>().OnObject(object).Eager();
}

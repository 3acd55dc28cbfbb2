#include "stage/Stage.h"

#include "engine/draw/Camera.h"
#include "engine/framework/LifecycleFactory.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TouchArea.h"
#include "reactive/Subject.h"
#include "stage/camera/ArenaCameraMovementHandler.h"
#include "stage/camera/ArenaCameraShakeController.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraComposer.h"
#include "stage/camera/SimpleVirtualCameraAdapter.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/input/WorldGestureInputModule.h"
#include "stage/rigs/ArenaGorvaldRig.h"
#include "stage/rigs/ArenaSlugRig.h"
#include "stage/rigs/StageSteps.h"

void AddStage(Scene& scene)
{
    Container& place = scene.Services();
    place.Bind<Subject<ArenaDeltaTime>, Observable<ArenaDeltaTime>>().Value();
    place.Bind<StageSteps>().OnNewObject("Steps").Eager();
    AddStageCamera(scene);
    BindStageBodies(place);
    AddStageGestures(scene.AddObject("Gestures"));
}

void AddStageCamera(Scene& scene)
{
    Container& place = scene.Services();
    SceneObject& object = scene.AddObject("World Camera");
    Camera& camera = object.Add<Camera>();
    camera.FieldOfView = 10;
    place.Bind<Camera>().Instance(camera);
    place.Bind<SimpleVirtualCameraAdapter, IVirtualCameraAdapter>().Value(camera);

    place.Bind<CameraOrientationLayer>().Value();
    place.Get<CameraOrientationLayer>().TriggerImmediateCompositionUpdate = true;
    place.Bind<CameraComposer>().OnObject(object).Eager();
    place.Bind<ArenaCameraViewController>().OnObject(object);
    place.Bind<ArenaCameraShakeController>().OnObject(object).Eager();
    place.Bind<ArenaCameraMovementHandler>().OnObject(object).Eager();
}

void AddStageGestures(SceneObject& place)
{
    place.AddChild("Ground").Add<TouchArea>().MakeGround();
    place.Services().Bind<WorldGestureInputModule, IWorldGestureInput>().Instance(place.Add<WorldGestureInputModule>());
}

void BindStageBodies(Container& place, int firstSlugs)
{
    place.Bind<Subject<CameraShakeInstance>, Observable<CameraShakeInstance>>().Value();
    place.Bind<ArenaBursts>().OnNewObject("Bursts");
    BindLifecycleFactory<ArenaSlugRig>(place)
        .FirstSize(firstSlugs)
        .FromTemplate(ArenaSlugRigTemplate())
        .Under("UnitRigPool");
    BindLifecycleFactory<ArenaGorvaldRig>(place).FromTemplate(ArenaGorvaldRigTemplate()).Under("GorvaldRigPool");
}

#include "arena/camera/ArenaCamera.h"

#include "arena/camera/ArenaCameraBounds.h"
#include "arena/camera/ArenaHomeView.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "stage/Stage.h"

void AddArenaCamera(Scene& scene)
{
    Container& arena = scene.Services();
    arena.Bind<ArenaCameraBounds, ICameraBoundsProvider>();
    AddStageCamera(scene);
    SceneObject& camera = arena.Get<Camera>().Object();
    arena.Bind<ArenaHomeView>().OnObject(camera);
}

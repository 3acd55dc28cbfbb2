#include "arena/input/ArenaInput.h"

#include "arena/input/ArenaInputHandler.h"
#include "arena/input/DropTargetManager.h"
#include "engine/container/Container.h"
#include "engine/scene/SceneObject.h"
#include "stage/Stage.h"

void AddArenaInput(SceneObject& arena)
{
    Container& services = arena.Services();
    AddStageGestures(arena);

    SceneObject& marks = arena.AddChild("Drag marks");
    services.Bind<ArenaSlugSpawnTargetManager>().Instance(marks.Add<ArenaSlugSpawnTargetManager>());
    services.Bind<ArenaGorvaldMoveTargetManager>().Instance(marks.Add<ArenaGorvaldMoveTargetManager>());
    services.Bind<ArenaTowerBuildTargetManager>().Instance(marks.Add<ArenaTowerBuildTargetManager>());
    services.Bind<ArenaInputHandler>().Instance(marks.Add<ArenaInputHandler>());
}

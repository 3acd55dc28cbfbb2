#include "arena/sound/ArenaSound.h"

#include "arena/sound/ArenaMusicManager.h"
#include "arena/sound/ArenaSounds.h"
#include "arena/sound/GorvaldVoices.h"
#include "engine/container/Container.h"

void AddArenaSound(SceneObject& arena)
{
    SceneObject& object = arena.AddChild("Sound");
    object.Add<ArenaMusicManager>();
    arena.Services().Bind<ArenaSounds>().Instance(object.Add<ArenaSounds>());
    object.Add<GorvaldVoices>();
}

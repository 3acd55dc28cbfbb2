#include "arena/views/BindArenaViews.h"

#include "arena/camera/CameraShakeInstance.h"
#include "arena/effects/ArenaCommandFeedbackHandler.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/rigs/ArenaGorvaldRig.h"
#include "arena/rigs/ArenaSlugRig.h"
#include "arena/views/ArenaGorvald.h"
#include "arena/views/ArenaMaterialBlockDictionary.h"
#include "arena/views/ArenaProjectile.h"
#include "arena/views/ArenaSlug.h"
#include "engine/framework/LifecycleFactory.h"

void BindArenaViews(Container& arena)
{
    arena.Bind<Subject<CameraShakeInstance>, Observable<CameraShakeInstance>>().Value();
    arena.Bind<ArenaBursts>().OnNewObject("Bursts").Single();
    arena.Bind<ArenaFeedback>().Single();
    arena.Bind<ArenaCommandFeedbackHandler>().OnNewObject("CommandFeedback").Eager();
    arena.Bind<ArenaMaterialBlockDictionary>().Single();

    BindLifecycleFactory<ArenaSlugRig>(arena).FromTemplate(ArenaSlugRigTemplate()).Under("UnitRigPool");
    BindLifecycleFactory<ArenaGorvaldRig>(arena).FromTemplate(ArenaGorvaldRigTemplate()).Under("GorvaldRigPool");
    BindLifecycleFactory<ArenaSlug>(arena).FromTemplate(ArenaSlugTemplate()).Under("ArenaUnitPool");
    BindLifecycleFactory<ArenaGorvald>(arena).FromTemplate(ArenaGorvaldTemplate()).Under("ArenaGorvaldPool");
    arena.BindPool<ArenaProjectile::Pool>()
        .FirstSize(20)
        .FromTemplate(ArenaProjectileTemplate())
        .Under("ArenaProjectilePool");
}

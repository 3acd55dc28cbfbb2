#include "arena/views/BindArenaViews.h"

#include "arena/effects/ArenaCommandFeedbackHandler.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/views/ArenaGorvald.h"
#include "arena/views/ArenaProjectile.h"
#include "arena/views/ArenaSlug.h"
#include "engine/framework/LifecycleFactory.h"
#include "look/teams/ArenaMaterialBlockDictionary.h"
#include "stage/camera/CameraShakeInstance.h"
#include "stage/rigs/ArenaGorvaldRig.h"
#include "stage/rigs/ArenaSlugRig.h"

namespace
{
constexpr int FirstSlugs = 24; // made while the battle loads, so that the first groups set out without a hitch
} // namespace

void BindArenaViews(Container& arena)
{
    arena.Bind<Subject<CameraShakeInstance>, Observable<CameraShakeInstance>>().Value();
    arena.Bind<ArenaBursts>().OnNewObject("Bursts").Single();
    arena.Bind<ArenaFeedback>().Single();
    arena.Bind<ArenaCommandFeedbackHandler>().OnNewObject("CommandFeedback").Eager();
    arena.Bind<ArenaMaterialBlockDictionary>().Single();

    BindLifecycleFactory<ArenaSlugRig>(arena)
        .FirstSize(FirstSlugs)
        .FromTemplate(ArenaSlugRigTemplate())
        .Under("UnitRigPool");
    BindLifecycleFactory<ArenaGorvaldRig>(arena).FromTemplate(ArenaGorvaldRigTemplate()).Under("GorvaldRigPool");
    BindLifecycleFactory<ArenaSlug>(arena)
        .FirstSize(FirstSlugs)
        .FromTemplate(ArenaSlugTemplate())
        .Under("ArenaUnitPool");
    BindLifecycleFactory<ArenaGorvald>(arena).FromTemplate(ArenaGorvaldTemplate()).Under("ArenaGorvaldPool");
    arena.BindPool<ArenaProjectile::Pool>()
        .FirstSize(20)
        .FromTemplate(ArenaProjectileTemplate())
        .Under("ArenaProjectilePool");
}

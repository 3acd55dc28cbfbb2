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

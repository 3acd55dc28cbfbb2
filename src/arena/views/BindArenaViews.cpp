/*
 * Registers the pools, factories and shared effects of the battle's views in the arena's
 * container. Slugs and Gorvalds go through lifecycle factories, which configure a view for each
 * use, while projectiles have a pool class of their own.
 */
#include "arena/views/BindArenaViews.h"

#include "arena/camera/Nearness.h"
#include "arena/effects/ArenaCommandFeedbackHandler.h"
#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/views/ArenaGorvald.h"
#include "arena/views/ArenaProjectile.h"
#include "arena/views/ArenaSlug.h"
#include "engine/framework/LifecycleFactory.h"
#include "stage/Stage.h"
#include "stage/crowd/Crowd.h"

namespace
{
constexpr int FirstSlugs = 24; // made while the battle loads, so that the first groups set out without a hitch
} // namespace

void BindArenaViews(Container& arena)
{
    BindStageBodies(arena, FirstSlugs);
    arena.Bind<Crowd>().OnNewObject("Crowd");
    arena.Bind<Nearness>().OnNewObject("Nearness");
    arena.Bind<ArenaEffects>();
    arena.Bind<ArenaFeedback>();
    arena.Bind<ArenaCommandFeedbackHandler>().OnNewObject("CommandFeedback").Eager();

    // The same count sizes the stage bodies above, so a change of FirstSlugs touches both.
    BindLifecycleFactory<ArenaSlug>(arena)
        .FirstSize(FirstSlugs)
        .FromTemplate(ArenaSlugTemplate())
        .Under("ArenaUnitPool");
    BindLifecycleFactory<ArenaGorvald>(arena).FromTemplate(ArenaGorvaldTemplate()).Under("ArenaGorvaldPool");
    // ArenaProjectile::Pool has its own hooks for making, spawning and despawning, hence BindPool
    // and not a lifecycle factory.
    arena.BindPool<ArenaProjectile::Pool>()
        .FirstSize(20)
        .FromTemplate(ArenaProjectileTemplate())
        .Under("ArenaProjectilePool");
}

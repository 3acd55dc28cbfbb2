/*
 * Supplies the recipes by which each dictionary makes and ends its views. A dictionary's Spawn
 * calls back into this object, where a lambda goes through Make, a factory or the projectile pool;
 * a null result means that no view is entered. Order matters between kinds: a tower gets a view
 * only if its slot has one, and an extractor only if its geyser has one. A worker's patch must
 * also come first if its count is to be updated when the worker appears.
 */
#include "arena/battle/ArenaObjectManager.h"

#include "arena/effects/ArenaEffects.h"
#include "arena/views/ArenaGorvaldArea.h"
#include "arena/views/ArenaVisualizedNavPath.h"
#include "engine/container/Container.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
// Does nothing to the view, but Destroy still removes the entry: afterwards the view can no longer
// be found through the dictionary, and whoever needs it must already hold it.
const auto Leave = [](auto&) {};
const auto DestroyObject = [](auto& view) { view.Object().Destroy(); };
const auto StartDestroy = [](auto& view) { view.StartDestroy(); };
const auto Finish = [](auto& view) { view.Finish(); };
} // namespace

// Passes this manager's own object along with the template, then whatever the kind of view needs:
// its entity, and for towers and extractors also the view they belong to.
template <class View, class... Given>
View* ArenaObjectManager::Make(const Template& from, const Given&... given)
{
    return _services->Instantiate<View>(from, &Object(), given...);
}

// The lambdas capture this and read _services only when they run, so they may be set up before
// Inject, but the first Spawn must come after it. The manager must also stay at its address.
ArenaObjectManager::ArenaObjectManager()
    : Nexii(
          "ArenaNexus", [this](const Nexus& nexus) { return Make<ArenaNexus>(ArenaNexusTemplate(), nexus); }, Leave),
      Slugs(
          "ArenaSlug", [this](const UnitAgent& unit) { return MakeSlug(unit); }, Finish),
      Workers(
          "ArenaWorker", [this](const WorkerAgent& worker) { return MakeWorker(worker); }, DestroyObject),
      TowerSlots(
          "ArenaTowerSlot",
          [this](const TowerSlot& slot) { return Make<ArenaTowerSlot>(ArenaTowerSlotTemplate(), slot); },
          DestroyObject),
      SlugTowers(
          "ArenaUnitTower",
          [this](const UnitTower& tower) {
              ArenaTowerSlot* slot = TowerSlots.TryGet(tower.Slot());
              return slot ? Make<ArenaUnitTower>(ArenaUnitTowerTemplate(), tower, *slot) : nullptr;
          },
          StartDestroy),
      DefenseTowers(
          "ArenaDefenseTower",
          [this](const DefenseTower& tower) {
              ArenaTowerSlot* slot = TowerSlots.TryGet(tower.Slot());
              return slot ? Make<ArenaDefenseTower>(ArenaDefenseTowerTemplate(), tower, *slot) : nullptr;
          },
          StartDestroy),
      ResourcePatches(
          "ArenaResourcePatch",
          [this](const ResourcePatch& patch) { return Make<ArenaResourcePatch>(ArenaResourcePatchTemplate(), patch); },
          DestroyObject),
      Geysers(
          "ArenaResourceGeyser",
          [this](const ResourceGeyser& geyser) {
              return Make<ArenaResourceGeyser>(ArenaResourceGeyserTemplate(), geyser);
          },
          DestroyObject),
      Extractors(
          "ArenaResourceExtractor",
          [this](const ResourceExtractor& extractor) {
              ArenaResourceGeyser* geyser = Geysers.TryGet(*extractor.Geyser);
              return geyser ? Make<ArenaResourceExtractor>(ArenaResourceExtractorTemplate(), extractor, *geyser)
                            : nullptr;
          },
          StartDestroy),
      Projectiles(
          "ArenaProjectile", [this](const SimpleProjectile& projectile) { return MakeProjectile(projectile); },
          [](ArenaProjectile& projectile) { projectile.Impact(); }),
      AreaEffects(
          "ArenaAreaEffect", [this](const EffectDispenser& dispenser) { return MakeAreaEffect(dispenser); }, Finish),
      Gorvalds(
          "ArenaGorvald",
          [this](const Gorvald& gorvald) {
              return _services->Get<Factory<ArenaGorvald, ArenaGorvaldConfig>>().Create({&gorvald});
          },
          Finish)
{
}

void ArenaObjectManager::Inject(Container& services)
{
    _services = &services;
    _effects = &services.Get<ArenaEffects>();
    _world = &services.Get<SimWorld>();
}

// It looks towards the enemy's nexus.
ArenaSlug* ArenaObjectManager::MakeSlug(const UnitAgent& unit)
{
    const SimTeam* team = unit.Owner().TryGetTeamOwner();
    const Nexus* enemy = team ? _world->Querier->Bases.GetEnemyNexus(team->TeamNumber) : nullptr;
    // A unit whose owner has no team, or whose team finds no enemy nexus, gets (1, 0, 0) instead.
    const Vector3 direction = enemy ? FixUtil::ToVec3(enemy->Position) : Vector3{1, 0, 0};
    return _services->Get<Factory<ArenaSlug, ArenaSlugConfig>>().Create({&unit, direction});
}

ArenaWorker* ArenaObjectManager::MakeWorker(const WorkerAgent& worker)
{
    auto* view = Make<ArenaWorker>(ArenaWorkerTemplate(), worker);
    // Runs while Spawn is still waiting for the view, so the new worker is not yet in Workers when
    // the patch updates. A worker without a patch, or whose patch has no view, skips this.
    if (ArenaResourcePatch* patch = worker.AssignedPatch ? ResourcePatches.TryGet(*worker.AssignedPatch) : nullptr)
        patch->UpdateWorkerCount();
    return view;
}

ArenaProjectile* ArenaObjectManager::MakeProjectile(const SimpleProjectile& projectile)
{
    ArenaProjectile& view = _services->Get<ArenaProjectile::Pool>().Spawn(projectile);
    // Launched before the dictionary enters the view and before Spawn may set its position.
    view.Launch();
    return &view;
}

ArenaAreaEffect* ArenaObjectManager::MakeAreaEffect(const EffectDispenser& dispenser)
{
    const std::string& id = dispenser.DispenserData->ResId;
    // Looked up first so that an unknown id is named in the log; the null then makes Spawn log its
    // own error as well.
    if (_effects->AreaEffects.TryGet(id))
        return Make<ArenaAreaEffect>(ArenaAreaEffectTemplate(), dispenser);
    Log::Warning("Could not spawn area effect with unknown asset key: " + id);
    return nullptr;
}

ArenaNexus* ArenaObjectManager::TryGetNexusForTeam(TeamNumber number) const
{
    // A nexus whose owner has no team is passed over, so the result is null when no living view
    // matches the number.
    return Nexii.TryGetFirstConditional([number](const ArenaNexus& view) {
        const SimTeam* team = view.Nexus().Owner().TryGetTeamOwner();
        return team && team->TeamNumber == number;
    });
}

void ArenaObjectManager::SpawnGorvaldArea(const GorvaldArea& area)
{
    // The key is the area's address, so the area must not move while its entry is in use. Spawning
    // the same area again replaces the pointer.
    GorvaldAreas[&area] = Make<ArenaGorvaldArea>(ArenaGorvaldAreaTemplate(), area);
}

void ArenaObjectManager::SpawnNavLine(const Nav::NavPath& path, bool isAIDebug)
{
    // The line is entered in no dictionary, so this manager cannot find it or end it later.
    Make<ArenaVisualizedNavPath>(ArenaVisualizedNavPathTemplate())->Configure(path, isAIDebug);
}

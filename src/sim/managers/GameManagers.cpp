/*
 * Builds the managers of a battle, which afterwards find one another through the world's Managers.
 * C++ constructs them in the order in which the header declares them, whatever the order of the
 * list here, and destroys them in reverse.
 */
#include "sim/managers/GameManagers.h"

#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/DefenseTowerManager.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/managers/NexusManager.h"
#include "sim/managers/ProjectileManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/ResourcePatchManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/managers/WaypointManager.h"
#include "sim/managers/WorkerAgentManager.h"

namespace QvSim
{

// The world's Managers is already read while this runs: GorvaldManager fills its pool with
// Gorvalds that refer to GorvaldAreas, so the areas must be declared before it. The last two types
// are written with QvSim:: because members of the same names hide them.
GameManagers::GameManagers(SimWorld& world)
    : Units(std::make_unique<UnitAgentManager>(world)),
      Groups(std::make_unique<UnitGroupManager>(world)),
      Workers(std::make_unique<WorkerAgentManager>(world)),
      BuildSlots(std::make_unique<BuildSlotManager>(world)),
      SlugTowers(std::make_unique<SlugTowerManager>(world)),
      DefenseTowers(std::make_unique<DefenseTowerManager>(world)),
      Nexus(std::make_unique<NexusManager>(world)),
      ResourcePatches(std::make_unique<ResourcePatchManager>(world)),
      ResourceGeysers(std::make_unique<ResourceGeyserManager>(world)),
      ResourceExtractors(std::make_unique<ResourceExtractorManager>(world)),
      Projectiles(std::make_unique<ProjectileManager>(world)),
      EffectDispensers(std::make_unique<EffectDispenserManager>(world)),
      GorvaldAreas(std::make_unique<GorvaldAreaManager>()),
      Gorvalds(std::make_unique<GorvaldManager>(world)),
      TeamManager(std::make_unique<QvSim::TeamManager>(world)),
      WaypointManager(std::make_unique<QvSim::WaypointManager>())
{
}

// Defined here because unique_ptr needs complete types to delete the managers, and the header only
// declares them.
GameManagers::~GameManagers() = default;

} // namespace QvSim

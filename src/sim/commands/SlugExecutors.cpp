#include "base/Log.h"
#include "sim/commands/Executors.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/maps/MapData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <charconv>

namespace QvSim
{

FixedVector2 GorvaldOrNexusPosition(const SimPlayer& player, const SimWorld& world)
{
    if (const Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber))
        return gorvald->Position;
    return world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber);
}

namespace
{
const Nexus* TryGetNearestEnemyNexus(FixedVector2 position, const SimPlayer& player, const SimWorld& world)
{
    const auto enemies = FactionSpecifier::EnemiesOf(player.CurrentTeam->TeamNumber);
    return world.Querier->Bases.TryGetNearestNexus(position, enemies);
}

std::optional<WaypointTarget> TryGetWaypoint(const WaypointTargetData& target, SimWorld& world)
{
    if (target.Type == WaypointTargetData::TargetType::Position)
        return WaypointTarget::CreatePosition(world.Map.Clamp(target.Position.ToVector()));
    const EntityRef entity(target.EntityId);
    if (!world.Get<ResourceGeyser>(entity) && !world.Get<TowerSlot>(entity))
        return std::nullopt;
    return WaypointTarget::CreateCapturable(entity);
}

// By resource id, or by place in the loadout.
const ISimSlugInstanceData* TryGetSlug(const std::string& idOrPlace, const SimPlayerLoadout& loadout)
{
    int place = 0;
    const char* end = idOrPlace.data() + idOrPlace.size();
    const auto [rest, error] = std::from_chars(idOrPlace.data(), end, place);
    if (error != std::errc() || rest != end)
        return loadout.Slugs.TryGet(idOrPlace);
    return place >= 0 && place < loadout.Slugs.Count() ? &loadout.Slugs[place] : nullptr;
}

// By id or by place in the loadout. Unknown ones are passed over.
std::vector<const ISimSlugInstanceData*> FindSlugs(const std::vector<std::string>& idsOrPlaces,
                                                   const SimPlayerLoadout& loadout)
{
    std::vector<const ISimSlugInstanceData*> kinds;
    for (const std::string& id : idsOrPlaces)
        if (const ISimSlugInstanceData* kind = TryGetSlug(id, loadout))
            kinds.push_back(kind);
    return kinds;
}

void SendOff(UnitGroup& group, ScriptedUnitBehaviourType behaviour, FixedVector2 start, FixedVector2 enemy,
             std::span<const FixedVector2> waypoints)
{
    switch (behaviour) {
    case ScriptedUnitBehaviourType::Normal:
        return group.SpawnNormal(start, enemy);
    case ScriptedUnitBehaviourType::Idle:
        return group.SpawnIdling(start, enemy);
    case ScriptedUnitBehaviourType::Guard:
        return group.SpawnGuarding(start);
    case ScriptedUnitBehaviourType::Patrol:
        return group.SpawnToPatrol(waypoints);
    }
}
} // namespace

bool Try(const SimCommand_QueueUnitToTrain& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    UnitTower* tower = world.Get<UnitTower>(EntityRef(order.TowerId));
    if (!tower || tower->IsMarkedForDestroy() || tower->Owner().TryGetPlayerOwner() != &player ||
        !tower->CanQueueSlugToTrain() || !player.CanAfford(tower->SlugData().SlugSpawnCost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(tower->SlugData().SlugSpawnCost);
    return tower->TryQueueSlugToTrain();
}

// Sends the pen, or one kind of it. Slugs that find no room in the field stay in the pen.
bool Try(const SimCommand_SpawnUnitGroup& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    if (player.SlugPen.IsEmpty() || !world.Managers.Groups->Table.HasRoom())
        return false;
    const FixedVector2 start = GorvaldOrNexusPosition(player, world);
    const Nexus* enemy = TryGetNearestEnemyNexus(start, player, world);
    const std::optional<WaypointTarget> waypoint = TryGetWaypoint(order.Target, world);
    if (enemy && !waypoint)
        return false;
    if (intent == Intent::Ask)
        return true;

    UnitGroup& group = *world.Managers.Groups->TrySpawnGroup(player);
    UnitAgentManager& units = *world.Managers.Units;
    player.SlugPen.Release([&](const TrainedUnit& trained) {
        const bool isWanted = order.SlugRefID.empty() || trained.SlugDI->ResourceId == order.SlugRefID;
        return isWanted ? units.SpawnTrained(trained, player, group, UnitSpawnReason::BaseSpawn) : 0;
    });
    if (enemy)
        group.SpawnWithWaypoint(start, *waypoint, enemy->Position);
    else
        group.SpawnWithDirection(start, {1, 0});
    return true;
}

bool Try(const SimCommand_SpawnSpecialUnit& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    const bool isComputer = player.Setup.Type == PlayerType::AI;
    const FixedVector2 start =
        isComputer ? world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber) : GorvaldOrNexusPosition(player, world);
    const Nexus* enemy = TryGetNearestEnemyNexus(start, player, world);
    const std::optional<WaypointTarget> waypoint = TryGetWaypoint(order.Target, world);
    const ISimSlugInstanceData* kind = player.Loadout.SpecialSlugs.TryGet(order.SlugRefId);
    if (!enemy || !waypoint || !kind || !world.Managers.Groups->Table.HasRoom())
        return false;
    if (intent == Intent::Ask)
        return true;

    UnitGroup& group = *world.Managers.Groups->TrySpawnGroup(player);
    world.Managers.Units->SpawnUnit(*kind, kind->SelfStats, 0, player, group);
    group.SpawnWithWaypoint(start, *waypoint, enemy->Position);
    return true;
}

// Begins at the first waypoint, or else at home. A patrol needs its waypoints.
bool Try(const SimCommand_SpawnScriptedUnit& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    std::vector<FixedVector2> waypoints;
    for (const WaypointTargetData& waypoint : order.Waypoints)
        waypoints.push_back(world.Map.Clamp(waypoint.Position.ToVector()));
    const Nexus* home = world.Querier->Bases.TryGetNexus(player.CurrentTeam->TeamNumber);
    const bool isPatrol = order.BehaviourType == ScriptedUnitBehaviourType::Patrol;
    if (waypoints.empty() && (!home || isPatrol)) {
        if (intent == Intent::Act)
            Log::Error(isPatrol ? "No waypoint or nexus found while trying to spawn patrolling unit group"
                                : "No waypoint or nexus found for trying to spawn unit group");
        return false;
    }
    if (order.BehaviourType < ScriptedUnitBehaviourType::Normal ||
        order.BehaviourType > ScriptedUnitBehaviourType::Patrol)
        return false;

    const FixedVector2 start = waypoints.empty() ? home->Position : waypoints.front();
    const Nexus* enemy = TryGetNearestEnemyNexus(start, player, world);
    const auto kinds = FindSlugs(order.UnitRefIds, player.Loadout);
    UnitAgentManager& units = *world.Managers.Units;
    if (!enemy || kinds.empty() || !units.Table.HasRoom() || !world.Managers.Groups->Table.HasRoom())
        return false;
    if (intent == Intent::Ask)
        return true;

    UnitGroup& group = *world.Managers.Groups->TrySpawnGroup(player);
    for (const ISimSlugInstanceData* kind : kinds)
        units.SpawnUnit(*kind, kind->SelfStats, 0, player, group);
    SendOff(group, order.BehaviourType, start, enemy->Position, waypoints);
    return true;
}

} // namespace QvSim

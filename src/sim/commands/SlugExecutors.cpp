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

namespace
{
const Nexus* TryGetNearestEnemyNexus(FixedVector2 position, const SimPlayer& player, const SimWorld& world)
{
    const auto enemies = FactionSpecifier::EnemiesOf(player.CurrentTeam->TeamNumber);
    return world.Querier->Bases.TryGetNearestNexus(position, enemies);
}

FixedVector2 GorvaldOrNexusPosition(const SimPlayer& player, const SimWorld& world)
{
    if (const Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber))
        return gorvald->Position;
    return world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber);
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

// At the first waypoint, or else at home.
FixedVector2 StartOfScript(std::span<const FixedVector2> waypoints, const SimPlayer& player, const SimWorld& world)
{
    if (!waypoints.empty())
        return waypoints.front();
    if (const Nexus* home = world.Querier->Bases.TryGetNexus(player.CurrentTeam->TeamNumber))
        return home->Position;
    Log::Error("No waypoint or nexus found for trying to spawn unit group");
    return {};
}

bool SendOff(UnitGroup& group, ScriptedUnitBehaviourType behaviour, FixedVector2 start, FixedVector2 enemy,
             std::span<const FixedVector2> waypoints)
{
    switch (behaviour) {
    case ScriptedUnitBehaviourType::Normal:
        group.SpawnNormal(start, enemy);
        return true;
    case ScriptedUnitBehaviourType::Idle:
        group.SpawnIdling(start, enemy);
        return true;
    case ScriptedUnitBehaviourType::Guard:
        group.SpawnGuarding(start);
        return true;
    case ScriptedUnitBehaviourType::Patrol:
        if (waypoints.empty()) {
            Log::Error("No waypoint or nexus found while trying to spawn patrolling unit group");
            return false;
        }
        group.SpawnToPatrol(waypoints);
        return true;
    }
    return false;
}
} // namespace

bool Execute(const SimCommand_QueueUnitToTrain& order, SimPlayer& player, SimWorld& world)
{
    UnitTower* tower = world.Get<UnitTower>(EntityRef(order.TowerId));
    if (!tower || tower->IsMarkedForDestroy() || tower->Owner().TryGetPlayerOwner() != &player ||
        !tower->CanQueueSlugToTrain() || !player.TrySpendEnergy(tower->SlugData().SlugSpawnCost))
        return false;
    return tower->TryQueueSlugToTrain();
}

// Sends the pen, or one kind of it. Slugs that find no room in the field stay in the pen.
bool Execute(const SimCommand_SpawnUnitGroup& order, SimPlayer& player, SimWorld& world)
{
    if (player.SlugPen.IsEmpty() || !world.Managers.Groups->Table.HasRoom())
        return false;
    const FixedVector2 start = GorvaldOrNexusPosition(player, world);
    const Nexus* enemy = TryGetNearestEnemyNexus(start, player, world);
    const std::optional<WaypointTarget> waypoint = TryGetWaypoint(order.Target, world);
    if (enemy && !waypoint)
        return false;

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

bool Execute(const SimCommand_SpawnSpecialUnit& order, SimPlayer& player, SimWorld& world)
{
    const bool isComputer = player.Setup.Type == PlayerType::AI;
    const FixedVector2 start =
        isComputer ? world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber) : GorvaldOrNexusPosition(player, world);
    const Nexus* enemy = TryGetNearestEnemyNexus(start, player, world);
    const std::optional<WaypointTarget> waypoint = TryGetWaypoint(order.Target, world);
    UnitGroup* group = enemy && waypoint ? world.Managers.Groups->TrySpawnGroup(player) : nullptr;
    const ISimSlugInstanceData* kind = player.Loadout.SpecialSlugs.TryGet(order.SlugRefId);
    if (!group || !kind)
        return false; // a group without members ends in the same frame

    world.Managers.Units->SpawnUnit(*kind, kind->SelfStats, 0, player, *group, UnitSpawnReason::BaseSpawn);
    group->SpawnWithWaypoint(start, *waypoint, enemy->Position);
    return true;
}

bool Execute(const SimCommand_SpawnScriptedUnit& order, SimPlayer& player, SimWorld& world)
{
    std::vector<FixedVector2> waypoints;
    for (const WaypointTargetData& waypoint : order.Waypoints)
        waypoints.push_back(world.Map.Clamp(waypoint.Position.ToVector()));
    const FixedVector2 start = StartOfScript(waypoints, player, world);
    const Nexus* enemy = TryGetNearestEnemyNexus(start, player, world);
    UnitGroup* group = enemy ? world.Managers.Groups->TrySpawnGroup(player) : nullptr;
    if (!group)
        return false;

    for (const std::string& id : order.UnitRefIds)
        if (const ISimSlugInstanceData* kind = TryGetSlug(id, player.Loadout))
            world.Managers.Units->SpawnUnit(*kind, kind->SelfStats, 0, player, *group, UnitSpawnReason::BaseSpawn);
    return group->Count() > 0 && SendOff(*group, order.BehaviourType, start, enemy->Position, waypoints);
}

} // namespace QvSim

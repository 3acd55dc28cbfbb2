#include "sim/world/MapSetup.h"

#include "base/Text.h"
#include "data/maps/MapProblems.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/managers/WaypointManager.h"
#include "sim/maps/MapData.h"
#include "sim/maps/SimTileHelper.h"
#include "sim/world/SimWorld.h"

#include <stdexcept>

namespace QvSim
{

// Who makes a map is told when it has more.
static_assert(QvEd::MostSlots == TowerSlot::PoolSize && QvEd::MostGeysers == ResourceGeyser::PoolSize);

namespace
{
SimTeam* FindOwner(int teamNumber, const SimWorld& world)
{
    if (teamNumber < 1)
        return nullptr;
    SimTeam* team = world.Managers.TeamManager->TryGetTeam(teamNumber);
    if (!team)
        throw std::runtime_error(Format("Expected to find team with TeamNumber '{0}', but found none", teamNumber));
    return team;
}

// What only network battles have waits until a second player comes in by network.
template <class Manager, class Config>
void SpawnOrHoldBack(Manager& manager, const Config& config, SimWorld& world)
{
    if (config.MultiplayerOnly)
        manager.CacheConfigForMultiplayer(config);
    else if (const BaseEntity* entity = manager.Spawn(config))
        world.Managers.WaypointManager->CacheNewWaypoint(config.PositionId, *entity);
}
} // namespace

void SpawnMapObjects(SimWorld& world)
{
    for (const MODBuildSlot& place : world.Map.AllBuildSlots()) {
        SimTeam* owner = FindOwner(place.TeamNumber, world);
        const TowerSlot::Config config{
            .Owner = owner,
            .Position = SimTileHelper::CenterOfTile(place.Coord()),
            .Capturable = !owner || !place.LockedToTeam,
            .PositionId = place.PositionId,
            .MultiplayerOnly = place.MultiplayerOnly,
            .LockedToPlayerNumOnTeam = place.LockedToPlayerNumOnTeam,
        };
        SpawnOrHoldBack(*world.Managers.BuildSlots, config, world);
    }
    for (const MODResourceGeyser& place : world.Map.AllResourcePatches()) {
        const ResourceGeyser::Config config{
            .Position = SimTileHelper::CenterOfTile(place.Coord()),
            .Amount = place.Amount,
            .InitialOwner = FindOwner(place.TeamNumber, world),
            .PositionId = place.PositionId,
            .MultiplayerOnly = place.MultiplayerOnly,
        };
        SpawnOrHoldBack(*world.Managers.ResourceGeysers, config, world);
    }
    for (const MODGorvaldArea& place : world.Map.AllGorvaldAreas())
        world.Managers.GorvaldAreas->Spawn(SimTileHelper::CenterOfTile(place.Coord()));
    for (const MODWaypoint& place : world.Map.AllWaypoints())
        world.Managers.WaypointManager->Spawn(SimTileHelper::CenterOfTile(place.Coord()), place.PositionId);
}

} // namespace QvSim

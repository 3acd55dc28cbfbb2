#include "arena/battle/ArenaBattleSetup.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

void ArenaBattleSetup::IntroduceTeamsAndPlayers()
{
    const auto& request = _services->Get<const ArenaConfig>();
    for (const ArenaTeamConfig& team : request.InitialTeamConfigs)
        _services->Get<ArenaTeamManager>().AddTeam(team);
    _services->Get<ArenaPlayerSpawnHandler>().IntroduceInitialPlayers(request.InitialPlayerConfigs);
}

void ArenaBattleSetup::SpawnOpeningViews()
{
    SimWorld& world = _services->Get<SimWorld>();
    ArenaObjectManager& views = _services->Get<ArenaObjectManager>();
    SpawnSiteViews();
    for (const ResourcePatch& patch : world.Querier->Resources.AllResourcePatches())
        views.ResourcePatches.Spawn(patch, true);
    for (const GorvaldArea& area : world.Managers.GorvaldAreas->AllGorvaldAreas)
        views.SpawnGorvaldArea(area);
    for (const Nexus& nexus : world.Querier->Bases.GetNexuses())
        views.Nexii.Spawn(nexus, true);
}

void ArenaBattleSetup::SpawnSiteViews()
{
    SimWorld& world = _services->Get<SimWorld>();
    ArenaObjectManager& views = _services->Get<ArenaObjectManager>();
    for (const TowerSlot& slot : world.Querier->Bases.GetTowerSlots())
        if (!views.TowerSlots.TryGet(slot))
            views.TowerSlots.Spawn(slot, true);
    for (const ResourceGeyser& geyser : world.Querier->Resources.AllResourceGeysers())
        if (!views.Geysers.TryGet(geyser))
            views.Geysers.Spawn(geyser, true);
}

#include "arena/battle/ArenaBattleSetup.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/MapSetup.h"
#include "sim/world/Simulation.h"

using namespace QvSim;

void ArenaBattleSetup::AssembleWorld()
{
    auto& simulation = _services->Get<Simulation>();
    const auto& request = _services->Get<const ArenaConfig>();
    for (const ArenaTeamConfig& team : request.InitialTeamConfigs)
        _services->Get<ArenaTeamManager>().AddTeam(team);

    AllianceMapper& alliances = simulation.World.Managers.TeamManager->Alliances;
    for (const auto& [team, allies] : request.InitialTeamAllianceMapper.AllDeclaredAllies)
        for (const TeamNumber ally : allies)
            alliances.AddDeclaredAlly(team, ally, false);
    for (const auto& [team, enemies] : request.InitialTeamAllianceMapper.AllDeclaredBelligerents)
        for (const TeamNumber enemy : enemies)
            alliances.AddDeclaredBelligerent(team, enemy, false);

    SpawnMapObjects(simulation.World);
    _services->Get<ArenaPlayerSpawnHandler>().IntroduceInitialPlayers(request.InitialPlayerConfigs);
    simulation.World.Managers.ResourceGeysers->CreateExtractorsForAllOwnedGeysers();
    simulation.Start();
}

void ArenaBattleSetup::SpawnOpeningViews()
{
    SimWorld& world = _services->Get<SimWorld>();
    ArenaObjectManager& views = _services->Get<ArenaObjectManager>();
    for (const TowerSlot& slot : world.Querier->Bases.GetTowerSlots())
        views.TowerSlots.Spawn(slot, true);
    for (const ResourcePatch& patch : world.Querier->Resources.AllResourcePatches())
        views.ResourcePatches.Spawn(patch, true);
    for (const ResourceGeyser& geyser : world.Querier->Resources.AllResourceGeysers())
        views.Geysers.Spawn(geyser, true);
    for (const GorvaldArea& area : world.Managers.GorvaldAreas->AllGorvaldAreas)
        views.SpawnGorvaldArea(area);

    for (const Nexus& nexus : world.Querier->Bases.GetNexuses())
        views.Nexii.Spawn(nexus, true);
}

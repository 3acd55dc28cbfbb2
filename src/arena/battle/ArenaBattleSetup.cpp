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

void ArenaBattleSetup::Inject(Container& services)
{
    _request = &services.Get<const ArenaConfig>();
    _world = &services.Get<SimWorld>();
    _views = &services.Get<ArenaObjectManager>();
    _teams = &services.Get<ArenaTeamManager>();
    _newPlayers = &services.Get<ArenaPlayerSpawnHandler>();
}

void ArenaBattleSetup::IntroduceTeamsAndPlayers()
{
    for (const ArenaTeamConfig& team : _request->InitialTeamConfigs)
        _teams->AddTeam(team);
    _newPlayers->IntroduceInitialPlayers(_request->InitialPlayerConfigs);
}

void ArenaBattleSetup::SpawnOpeningViews()
{
    SpawnSiteViews();
    for (const ResourcePatch& patch : _world->Querier->Resources.AllResourcePatches())
        _views->ResourcePatches.Spawn(patch, true);
    for (const GorvaldArea& area : _world->Managers.GorvaldAreas->AllGorvaldAreas)
        _views->SpawnGorvaldArea(area);
    for (const Nexus& nexus : _world->Querier->Bases.GetNexuses())
        _views->Nexii.Spawn(nexus, true);
}

void ArenaBattleSetup::SpawnSiteViews()
{
    for (const TowerSlot& slot : _world->Querier->Bases.GetTowerSlots())
        if (!_views->TowerSlots.TryGet(slot))
            _views->TowerSlots.Spawn(slot, true);
    for (const ResourceGeyser& geyser : _world->Querier->Resources.AllResourceGeysers())
        if (!_views->Geysers.TryGet(geyser))
            _views->Geysers.Spawn(geyser, true);
}

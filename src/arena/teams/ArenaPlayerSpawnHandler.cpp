#include "arena/teams/ArenaPlayerSpawnHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "encounters/BattleRequest.h"
#include "engine/container/Container.h"
#include "sim/battles/Battle.h"
#include "sim/events/PlayerEvents.h"
#include "sim/players/PlayerList.h"

using namespace QvSim;

void ArenaPlayerSpawnHandler::IntroduceInitialPlayers(const std::vector<ArenaPlayerConfig>& configs)
{
    const auto& players = _services->Get<SimWorld>().Players->AllPlayers(); // in the order of the request
    for (std::size_t i = 0; i < configs.size(); ++i)
        _services->Get<ArenaTeamManager>().IntroducePlayer(*players.at(i), configs[i]);
}

void ArenaPlayerSpawnHandler::ExpectNetworkPlayer(int networkPlayerNumber, const ArenaPlayerConfig& config)
{
    if (_expected.try_emplace(networkPlayerNumber, config).second)
        _services->Get<Battle>().ExpectNetworkPlayer(
            networkPlayerNumber, MakePlayerSetup(config, _services->Get<const Data::QvDataLibrary>()));
}

void ArenaPlayerSpawnHandler::IntroduceNetworkPlayer(const NetworkPlayerSpawnedEvent& event)
{
    const auto config = _expected.find(event.NetworkPlayerNumber);
    ArenaTeamManager& teams = _services->Get<ArenaTeamManager>();
    if (config != _expected.end() && !teams.GetArenaPlayer(event.PlayerNumber))
        teams.IntroducePlayer(*_services->Get<SimWorld>().Players->TryGetPlayer(event.PlayerNumber), config->second);
}

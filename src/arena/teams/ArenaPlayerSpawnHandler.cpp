#include "arena/teams/ArenaPlayerSpawnHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "base/Log.h"
#include "encounters/BattleRequest.h"
#include "engine/container/Container.h"
#include "sim/battles/Battle.h"
#include "sim/events/PlayerEvents.h"
#include "sim/players/PlayerList.h"

using namespace QvSim;

void ArenaPlayerSpawnHandler::Inject(Container& services)
{
    _teams = &services.Get<ArenaTeamManager>();
    _world = &services.Get<SimWorld>();
    _battle = &services.Get<Battle>();
    _library = &services.Get<const Data::QvDataLibrary>();
}

void ArenaPlayerSpawnHandler::IntroduceInitialPlayers(const std::vector<ArenaPlayerConfig>& configs)
{
    const auto& players = _world->Players->AllPlayers(); // in the order of the request
    for (std::size_t i = 0; i < configs.size(); ++i)
        _teams->IntroducePlayer(*players.at(i), configs[i]);
}

void ArenaPlayerSpawnHandler::ExpectNetworkPlayer(int networkPlayerNumber, const ArenaPlayerConfig& config)
{
    if (_expected.try_emplace(networkPlayerNumber, config).second)
        _battle->ExpectNetworkPlayer(networkPlayerNumber, MakePlayerSetup(config, *_library));
}

void ArenaPlayerSpawnHandler::IntroduceNetworkPlayer(const NetworkPlayerSpawnedEvent& event)
{
    const auto config = _expected.find(event.NetworkPlayerNumber);
    if (config == _expected.end() || _teams->GetArenaPlayer(event.PlayerNumber))
        return;
    Log::Detail("Introducing network player: {0}", event.NetworkPlayerNumber);
    _teams->IntroducePlayer(*_world->Players->TryGetPlayer(event.PlayerNumber), config->second);
    const bool isConnected = !config->second.Name.empty();
    Log::Detail("Player{0} joined game from {1}", event.NetworkPlayerNumber, isConnected ? "Lobby" : "cache");
}

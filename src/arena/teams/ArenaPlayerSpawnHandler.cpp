#include "arena/teams/ArenaPlayerSpawnHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"

void ArenaPlayerSpawnHandler::Inject(Container& services)
{
    _arenaTeamManager = &services.Get<ArenaTeamManager>();
}

void ArenaPlayerSpawnHandler::IntroduceInitialPlayers(const std::vector<ArenaPlayerConfig>& configs)
{
    for (const ArenaPlayerConfig& config : configs)
        _arenaTeamManager->IntroducePlayerToGame(config);
}

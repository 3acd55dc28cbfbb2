#include "encounters/BattleRequest.h"

#include "data/QvDataLibrary.h"
#include "sim/kinds/WorkerAgentDI.h"

using namespace QvSim;

namespace
{
// Whoever brings no worker of their own has this one.
std::shared_ptr<const WorkerAgentDI> UsualWorker(const Data::QvDataLibrary& library)
{
    const auto record = library.WorkerAgents.TryGet("flopper");
    return record ? std::make_shared<const WorkerAgentDI>(*record, 1) : nullptr;
}
} // namespace

EncounterSetup::PlayerSetup MakePlayerSetup(const ArenaPlayerConfig& config, const Data::QvDataLibrary& library)
{
    const ArenaPlayerBehaviourConfig& behaviour = config.ArenaPlayerBehaviourConfig;
    PlayerItemLoadout items = behaviour.PlayerItemLoadout;
    EncounterSetup::PlayerSetup setup{
        .PlayerNumber = config.ExplicitPlayerNumber.value_or(PlayerNumber::None),
        .TeamNumber = behaviour.TeamNumber,
        .Type = config.PlayerType,
        .PlayerLevel = behaviour.PlayerLevel,
        .AISetup = behaviour.AISetup,
        .Loadout = items.CreateSimLoadout(),
        .StartingPlayerConditions = behaviour.StartingPlayerConditions,
        .IsLocal = config.IsLocalHumanPlayer,
    };
    if (!setup.Loadout.WorkerData)
        setup.Loadout.WorkerData = UsualWorker(library);
    return setup;
}

EncounterSetup MakeBattleRequest(const ArenaConfig& config, const Data::QvDataLibrary& library)
{
    EncounterSetup request{
        .MapData = config.Setup.MapData,
        .MapId = config.Setup.MapId,
        .Alliances = config.InitialTeamAllianceMapper,
        .FramesPerSecond = config.FramesPerSecond,
        .OrderDelay = config.OrderDelay,
        .AdmitsNetworkPlayers = config.IsNetworkBattle,
    };
    for (const ArenaTeamConfig& team : config.InitialTeamConfigs)
        request.Teams.push_back(team.TeamNumber);
    for (const ArenaPlayerConfig& player : config.InitialPlayerConfigs)
        request.Players.push_back(MakePlayerSetup(player, library));
    return request;
}

#include "arena/teams/ArenaTeamManager.h"

#include "base/Text.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <algorithm>
#include <stdexcept>

using namespace QvSim;

namespace
{
template <class... Arguments>
[[noreturn]] void Fail(std::string_view pattern, const Arguments&... arguments)
{
    throw std::logic_error(Format(pattern, arguments...));
}
} // namespace

void ArenaTeamManager::Inject(Container& services)
{
    _arenaConfig = &services.Get<ArenaConfig>();
    _world = &services.Get<SimWorld>();
}

void ArenaTeamManager::AddTeam(const ArenaTeamConfig& config)
{
    SimTeam* team = _world->Managers.TeamManager->TryGetTeam(config.TeamNumber);
    if (!team)
        Fail("Tried adding team with TeamNumber '{0}', but the battle has no such team", config.TeamNumber);
    if (Find(config.TeamNumber))
        Fail("Tried adding team with TeamNumber '{0}', but it has already been added to the encounter",
             config.TeamNumber);
    _teams.push_back({team, config});
}

void ArenaTeamManager::IntroducePlayer(SimPlayer& player, const ArenaPlayerConfig& config)
{
    if (const TeamNumber team = config.ArenaPlayerBehaviourConfig.TeamNumber; !Find(team))
        Fail("Tried adding player with TeamNumber '{0}', but this team has not yet been added to the encounter", team);
    _players.push_back({std::make_unique<ArenaPlayer>(player), config});
    _activePlayers.push_back(_players.back().Player.get());
    if (config.IsLocalHumanPlayer)
        LocalPlayer.Set(_activePlayers.back());
}

const ArenaTeamManager::ActiveTeam* ArenaTeamManager::Find(TeamNumber number) const
{
    const auto found = std::ranges::find(_teams, number, [](const ActiveTeam& team) { return team.Config.TeamNumber; });
    return found == _teams.end() ? nullptr : &*found;
}

const ArenaTeamManager::ActivePlayer* ArenaTeamManager::Find(PlayerNumber number) const
{
    const auto numberOf = [](const ActivePlayer& player) { return player.Player->PlayerNumber(); };
    const auto found = std::ranges::find(_players, number, numberOf);
    return found == _players.end() ? nullptr : &*found;
}

ArenaPlayer* ArenaTeamManager::GetArenaPlayer(PlayerNumber number) const
{
    const ActivePlayer* player = Find(number);
    return player ? player->Player.get() : nullptr;
}

const ArenaPlayerConfig* ArenaTeamManager::GetArenaPlayerConfig(PlayerNumber number) const
{
    const ActivePlayer* player = Find(number);
    return player ? &player->Config : nullptr;
}

const ArenaPlayerConfig* ArenaTeamManager::LocalPlayerConfig() const
{
    for (const ArenaPlayerConfig& config : _arenaConfig->InitialPlayerConfigs)
        if (config.IsLocalHumanPlayer)
            return &config;
    for (const ActivePlayer& player : _players)
        if (player.Config.IsLocalHumanPlayer)
            return &player.Config;
    return nullptr;
}

bool ArenaTeamManager::IsLocalPlayer(const SimPlayer* player) const
{
    const ArenaPlayer* local = LocalPlayer.Value();
    return local && &local->Player == player;
}

SimTeam* ArenaTeamManager::LocalPlayerTeam() const
{
    for (const ActivePlayer& player : _players)
        if (player.Config.ArenaPlayerBehaviourConfig.TeamNumber == TeamNumber::HomeTeam)
            return player.Player->Player.CurrentTeam;
    return nullptr;
}

SimTeam* ArenaTeamManager::GetSimTeam(TeamNumber number) const
{
    const ActiveTeam* team = Find(number);
    return team ? team->Team : nullptr;
}

const ArenaTeamConfig* ArenaTeamManager::GetArenaTeamConfig(TeamNumber number) const
{
    const ActiveTeam* team = Find(number);
    return team ? &team->Config : nullptr;
}

SimPlayer* ArenaTeamManager::TryGetFirstPlayer(TeamNumber number) const
{
    const SimTeam* team = GetSimTeam(number);
    return team && !team->CurrentPlayers.empty() ? team->CurrentPlayers.front() : nullptr;
}

SimTeam* ArenaTeamManager::GetFirstEnemySimTeam(TeamNumber number) const
{
    for (const ActiveTeam& other : _teams)
        if (other.Config.TeamNumber != number &&
            _world->Querier->Teams.GetIsBelligerent(number, other.Config.TeamNumber))
            return other.Team;
    return nullptr;
}

void ArenaTeamManager::TurnPlayerIntoAI(PlayerNumber number, const EncounterSetup::AISetup& setup)
{
    if (ArenaPlayer* player = GetArenaPlayer(number))
        _world->Managers.TeamManager->TurnPlayerToAi(player->Player, setup);
}

void ArenaTeamManager::TurnAIIntoPlayer(PlayerNumber number)
{
    if (ArenaPlayer* player = GetArenaPlayer(number))
        _world->Managers.TeamManager->TurnAiToPlayer(player->Player);
}

/*
 * Translates network numbers into battle numbers and carries out coming in, leaving and changing
 * hands. A newcomer gets a player from the request, and his number is kept in a map; whoever is
 * still in that map returns to the same player instead. The May... methods are the preconditions
 * of the others, which look players up without checking again.
 */
#include "sim/players/NetworkPlayers.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "sim/events/PlayerEvents.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace QvSim
{

PlayerNumber NetworkPlayers::NumberInBattle(int networkPlayerNumber) const
{
    const auto number = _numbers.find(networkPlayerNumber);
    if (number != _numbers.end())
        return number->second;
    // Has to come before the search below: a guest with network number 2 who is still outside
    // would otherwise be taken for the human who started as player 2.
    if (_request.NetworkPlayers.contains(networkPlayerNumber))
        return PlayerNumber::None;
    const bool wasThere = std::ranges::any_of(_request.Players, [&](const EncounterSetup::PlayerSetup& player) {
        return player.PlayerNumber == networkPlayerNumber && player.Type == PlayerType::HumanPlayer;
    });
    return wasThere ? PlayerNumber(networkPlayerNumber) : PlayerNumber::None;
}

SimPlayer* NetworkPlayers::TryGetPlayer(int networkPlayerNumber) const
{
    return _world.Players->TryGetPlayer(NumberInBattle(networkPlayerNumber));
}

bool NetworkPlayers::MayComeIn(int networkPlayerNumber) const
{
    return _numbers.contains(networkPlayerNumber) || _request.NetworkPlayers.contains(networkPlayerNumber);
}

void NetworkPlayers::ComeIn(int networkPlayerNumber)
{
    // A number in the map means that he has a player already, so only control changes: no second
    // player, no spawn event, no further opening of the map.
    if (_numbers.contains(networkPlayerNumber)) {
        GiveToHuman(networkPlayerNumber);
        return Log::Detail("Player{0} joined game from turning ai to player", networkPlayerNumber);
    }
    TeamManager& teams = *_world.Managers.TeamManager;
    // Throws std::out_of_range for a number that the request does not list, hence MayComeIn first.
    const SimPlayer& player = teams.ReserveAndIntroduce(_request.NetworkPlayers.at(networkPlayerNumber));
    _numbers.emplace(networkPlayerNumber, player.PlayerNumber);
    _world.Events.Add(NetworkPlayerSpawnedEvent(player.PlayerNumber.Value, networkPlayerNumber));
    OpenMapForSeveral();
}

void NetworkPlayers::Forget(int networkPlayerNumber)
{
    // Without the entry a later ComeIn takes the newcomer's path again, provided that the request
    // still lists him.
    _numbers.erase(networkPlayerNumber);
}

bool NetworkPlayers::MayChangeHands(int networkPlayerNumber, int aiStrategyIndex) const
{
    // With three recipes the indices 0 to 2 pass. The default of 0 suits callers without an index,
    // but it too fails when there are no recipes.
    return TryGetPlayer(networkPlayerNumber) && aiStrategyIndex >= 0 && aiStrategyIndex < _world.Data.AiRecipes.Count();
}

void NetworkPlayers::GiveToComputer(int networkPlayerNumber, int aiStrategyIndex)
{
    EncounterSetup::AISetup opponent(
        _world.Data.AiRecipes.AllPairs()[static_cast<std::size_t>(aiStrategyIndex)].second);
    // Only this opponent's own list is emptied; the recipe keeps its tasks for others.
    opponent.ScriptableTasks.clear(); // those belong to a level's story
    SimPlayer& player = *TryGetPlayer(networkPlayerNumber);
    _world.Managers.TeamManager->TurnPlayerToAi(player, opponent);
    Log::Detail("Turned Network Player {0} / Arena Player {1} into AI with Strategy Index {2} -> Strategy Count {3}",
                networkPlayerNumber, player.PlayerNumber, aiStrategyIndex, opponent.Strategies.size());
}

void NetworkPlayers::GiveToHuman(int networkPlayerNumber)
{
    SimPlayer& player = *TryGetPlayer(networkPlayerNumber);
    _world.Managers.TeamManager->TurnAiToPlayer(player);
    Log::Detail("Turned AI to Network Player {0} / Arena Player {1}", networkPlayerNumber, player.PlayerNumber);
}

void NetworkPlayers::OpenMapForSeveral()
{
    _world.Managers.BuildSlots->SpawnMultiplayerOnlySlots();
    _world.Managers.ResourceGeysers->SpawnMultiplayerOnlyGeysers();
    _world.Managers.ResourceGeysers->CreateExtractorsForAllOwnedGeysers();
    // Human players can be included, since the call changes nothing for them.
    for (const auto& player : _world.Players->AllPlayers())
        player->ActivateMPEnergyMultiplier();
}

} // namespace QvSim

/*
 * Owns the battle's players and finds them by walking the list from the front. Numbers are unique
 * because AddPlayer is the way in and refuses a taken one.
 */
#include "sim/players/PlayerList.h"

#include "base/Text.h"
#include "sim/players/SimPlayer.h"

#include <stdexcept>

namespace QvSim
{

// Defined here, where SimPlayer is complete; the header only declares it, and unique_ptr needs the
// full type to delete it.
PlayerList::PlayerList() = default;
PlayerList::~PlayerList() = default;

SimPlayer& PlayerList::AddPlayer(std::unique_ptr<SimPlayer> player)
{
    if (TryGetPlayer(player->PlayerNumber))
        throw std::invalid_argument(Format("Tried registering player with PlayerNumber '{0}', but a player with this "
                                           "PlayerNumber was already registered",
                                           player->PlayerNumber));
    // The reference outlives growth of the vector, which moves the pointers but not the players.
    return *_players.emplace_back(std::move(player));
}

SimPlayer* PlayerList::TryGetPlayer(PlayerNumber number) const
{
    for (const auto& player : _players)
        if (player->PlayerNumber == number)
            return player.get();
    return nullptr;
}

SimPlayer* PlayerList::TryGetLocalPlayer() const
{
    for (const auto& player : _players)
        if (player->Setup.IsLocal)
            return player.get();
    return nullptr;
}

} // namespace QvSim

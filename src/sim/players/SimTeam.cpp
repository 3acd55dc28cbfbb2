/*
 * Finds a player by address in joining order and adds one to his position, leaving 0 for
 * strangers.
 */
#include "sim/players/SimTeam.h"

#include <algorithm>

namespace QvSim
{

int SimTeam::TryGetPlayerNumberInTeam(const SimPlayer& player) const
{
    const auto place = std::ranges::find(CurrentPlayers, &player);
    return place == CurrentPlayers.end() ? 0 : static_cast<int>(place - CurrentPlayers.begin()) + 1;
}

} // namespace QvSim

/*
 * Picks a player's colours by side and place, with the team's own as the fallback.
 */
#include "look/teams/TeamColorScriptable.h"

#include <stdexcept>

const TeamColor& TeamColorScriptable::GetPlayerColor(QvSim::TeamNumber team, int teamPlayerNumber) const
{
    if (teamPlayerNumber <= 0)
        throw std::invalid_argument("Argument teamPlayerNumber should be greater than 0");
    const bool isHome = team == QvSim::TeamNumber::HomeTeam;
    const auto& players = isHome ? HomePlayerColors : AwayPlayerColors;
    // Places count from 1: with three colours, place 3 takes index 2 and place 4 gets the team's.
    if (static_cast<std::size_t>(teamPlayerNumber) <= players.size())
        return players[static_cast<std::size_t>(teamPlayerNumber) - 1];
    return isHome ? GenericHomeTeamColors : GenericAwayTeamColors;
}

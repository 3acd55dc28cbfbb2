#pragma once
#include "look/teams/TeamColor.h"
#include "sim/players/TeamNumber.h"

#include <vector>

// The colours that battles hand out.
struct TeamColorScriptable {
    TeamColor GenericHomeTeamColors;
    TeamColor GenericAwayTeamColors;
    std::vector<TeamColor> HomePlayerColors; // by position in the team, from 1
    std::vector<TeamColor> AwayPlayerColors;

    const TeamColor& TeamColors(QvSim::TeamNumber team) const
    {
        return team == QvSim::TeamNumber::AwayTeam ? GenericAwayTeamColors : GenericHomeTeamColors;
    }
    // Those of the team when it has none for this position. Throws std::invalid_argument below 1.
    const TeamColor& GetPlayerColor(QvSim::TeamNumber team, int teamPlayerNumber) const;
    // Both in one, for those who know no colours: place 0 asks for the team's.
    auto AsFunction() const
    {
        return [this](QvSim::TeamNumber team, int place) {
            return place > 0 ? &GetPlayerColor(team, place) : &TeamColors(team);
        };
    }
};

#pragma once
#include "schema/types_generated.h"
#include "sim/players/TeamNumber.h"

namespace QvSim
{

// The friends of a team, its foes, or both. `TeamQuerier::MatchFactionSpecifier` tells who belongs to them.
struct FactionSpecifier {
    TeamNumber ReferenceTeamNumber;
    Data::FactionFilterFlags FactionFilterFlags = {};

    static FactionSpecifier FromTeam(TeamNumber team, Data::FactionFilterFlags flags) { return {team, flags}; }
    static FactionSpecifier AlliesOf(TeamNumber team) { return {team, Data::FactionFilterFlags::Allies}; }
    static FactionSpecifier EnemiesOf(TeamNumber team) { return {team, Data::FactionFilterFlags::Enemies}; }

    bool Includes(Data::FactionFilterFlags flag) const
    {
        return (static_cast<int>(FactionFilterFlags) & static_cast<int>(flag)) != 0;
    }
};

} // namespace QvSim

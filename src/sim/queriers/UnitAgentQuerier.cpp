#include "sim/queriers/UnitAgentQuerier.h"

#include "sim/players/PlayerList.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

UnitAgentQuerier::UnitAgentQuerier(SimWorld& world, const TeamQuerier& teams)
    : _world(world),
      _teams(teams),
      _units(world.EntityTables.Table<UnitAgent>()),
      _groups(world.EntityTables.Table<UnitGroup>())
{
}

void UnitAgentQuerier::HoldPositions()
{
    _held.Clear();
    for (const UnitAgent& slug : GetAllUnits())
        _held.Add(slug.Position, 0, slug.Owner().GetTeamOwner().Index);
}

int UnitAgentQuerier::GetNumSlugs(PlayerNumber player) const
{
    int count = 0;
    for (const UnitAgent& slug : _units.Active())
        count += slug.Owner().GetPlayerOwner().PlayerNumber == player;
    return count;
}

int UnitAgentQuerier::GetNumSlugs(FactionSpecifier faction) const
{
    const TeamSet teams = _teams.GetTeams(faction);
    int count = 0;
    for (const UnitAgent& slug : _units.Active())
        count += teams.Contains(slug.Owner());
    return count;
}

int UnitAgentQuerier::GetTrainedUnitsInPen(FactionSpecifier faction) const
{
    const TeamSet teams = _teams.GetTeams(faction);
    int count = 0;
    for (const auto& player : _world.Players->AllPlayers())
        if (teams.Contains(player->CurrentTeam))
            count += player->SlugPen.Count();
    return count;
}

} // namespace QvSim

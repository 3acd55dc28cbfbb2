#include "sim/queriers/TeamQuerier.h"

#include "sim/entities/BaseEntity.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

AllianceInfo TeamQuerier::GetAllianceInfo(TeamNumber from, TeamNumber to) const
{
    return _world.Managers.TeamManager->Alliances.GetAllianceInfo(from, to);
}

bool TeamQuerier::GetIsInAllianceWith(TeamNumber team, TeamNumber other) const
{
    return GetAllianceInfo(team, other).AllianceStatus == AllianceStatus::Allied;
}

bool TeamQuerier::GetIsBelligerent(TeamNumber team, TeamNumber other) const
{
    return GetAllianceInfo(team, other).AllianceStatus == AllianceStatus::Belligerent;
}

bool TeamQuerier::GetIsInAllianceWith(TeamNumber team, const BaseEntity& entity) const
{
    const SimTeam* owner = entity.Owner().TryGetTeamOwner();
    return owner && GetIsInAllianceWith(team, owner->TeamNumber);
}

bool TeamQuerier::GetIsBelligerent(TeamNumber team, const BaseEntity& entity) const
{
    const SimTeam* owner = entity.Owner().TryGetTeamOwner();
    return owner && GetIsBelligerent(team, owner->TeamNumber);
}

bool TeamQuerier::GetIsInAllianceWith(const SimPlayer& player, const BaseEntity& entity) const
{
    return GetIsInAllianceWith(player.CurrentTeam->TeamNumber, entity);
}

bool TeamQuerier::MatchFactionSpecifier(FactionSpecifier faction, TeamNumber team) const
{
    switch (GetAllianceInfo(faction.ReferenceTeamNumber, team).AllianceStatus) {
    case AllianceStatus::Allied:
        return faction.Includes(Data::FactionFilterFlags::Allies);
    case AllianceStatus::Belligerent:
        return faction.Includes(Data::FactionFilterFlags::Enemies);
    case AllianceStatus::Neutral:
        break;
    }
    return false;
}

bool TeamQuerier::MatchFactionSpecifier(FactionSpecifier faction, const BaseEntity& entity) const
{
    const SimTeam* owner = entity.Owner().TryGetTeamOwner();
    return owner && MatchFactionSpecifier(faction, owner->TeamNumber);
}

TeamSet TeamQuerier::GetTeams(FactionSpecifier faction) const
{
    TeamSet teams;
    for (const auto& team : _world.Managers.TeamManager->ActiveTeams())
        if (MatchFactionSpecifier(faction, team->TeamNumber))
            teams.Bits |= std::uint64_t{1} << team->Index;
    return teams;
}

} // namespace QvSim

#include "arena/views/OwnerLook.h"

#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaMaterialBlockDictionary.h"
#include "engine/container/Container.h"
#include "sim/entities/OwnerInfo.h"
#include "sim/players/SimTeam.h"

OwnerLook OwnerLook::Of(const QvSim::OwnerInfo& owner, Container& services)
{
    const QvSim::SimPlayer* player = owner.TryGetPlayerOwner();
    const auto& teams = services.Get<ArenaTeamManager>();
    const ArenaPlayerConfig* config = player ? teams.GetArenaPlayerConfig(player->PlayerNumber) : nullptr;
    if (!config)
        return Of(owner.TryGetTeamOwner(), services);
    const TeamColor& team = *teams.GetArenaTeamConfig(player->CurrentTeam->TeamNumber)->TeamColor;
    return {config->Colors, &team, services.Get<ArenaMaterialBlockDictionary>().GetMPB(*config->Colors, team)};
}

OwnerLook OwnerLook::Of(const QvSim::SimTeam* team, Container& services)
{
    if (!team)
        return {&Nobody(), &Nobody(), nullptr};
    const TeamColor& colors = *services.Get<ArenaTeamManager>().GetArenaTeamConfig(team->TeamNumber)->TeamColor;
    return {&colors, &colors, services.Get<ArenaMaterialBlockDictionary>().GetMPB(colors, colors)};
}

const TeamColor& OwnerLook::Nobody()
{
    constexpr Color grey = Color::Hex(0xd8d2c4);
    static const TeamColor nobody{.ColorTextMain = grey, .ColorChromeStrong = grey, .ColorTexture = grey};
    return nobody;
}

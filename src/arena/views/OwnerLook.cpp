#include "arena/views/OwnerLook.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/OwnerInfo.h"
#include "sim/players/SimTeam.h"

OwnerLook OwnerLook::Of(const QvSim::OwnerInfo& owner, Container& services)
{
    const QvSim::SimPlayer* player = owner.TryGetPlayerOwner();
    const ArenaPlayerConfig* config =
        player ? services.Get<ArenaTeamManager>().GetArenaPlayerConfig(player->PlayerNumber) : nullptr;
    if (!config)
        return Of(owner.TryGetTeamOwner(), services);
    return Of(*config->Colors, services);
}

OwnerLook OwnerLook::Of(const QvSim::SimTeam* team, Container& services)
{
    if (!team)
        return {&Nobody(), nullptr};
    return Of(*services.Get<ArenaTeamManager>().GetArenaTeamConfig(team->TeamNumber)->TeamColor, services);
}

OwnerLook OwnerLook::Of(const TeamColor& colors, Container& services)
{
    return {&colors, services.Get<ArenaAssetLibrary>().Tints.GetMPB(colors)};
}

const TeamColor& OwnerLook::Nobody()
{
    constexpr Color grey = Color::Hex(0xd8d2c4);
    static const TeamColor nobody{.ColorTextMain = grey, .ColorChromeStrong = grey, .ColorTexture = grey};
    return nobody;
}

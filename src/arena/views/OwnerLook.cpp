/*
 * Finds the colours and tint for an owner by falling back step by step: the player's own colours,
 * then the team's, then the grey of nobody. The results point at colours held elsewhere, so those
 * must outlive the look.
 */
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
    const QvSim::SimTeam* team = owner.TryGetTeamOwner();
    // A player without a team wears his own colours in both places, so Team is never null.
    return Of(*config->Colors, team ? *Of(team, services).Colors : *config->Colors, services);
}

OwnerLook OwnerLook::Of(const QvSim::SimTeam* team, Container& services)
{
    if (!team)
        return {&Nobody(), &Nobody(), nullptr};
    return Of(*services.Get<ArenaTeamManager>().GetArenaTeamConfig(team->TeamNumber)->TeamColor, services);
}

OwnerLook OwnerLook::Of(const TeamColor& player, const TeamColor& team, Container& services)
{
    return {&player, &team, services.Get<ArenaAssetLibrary>().Tints.GetMPB(player, team)};
}

const TeamColor& OwnerLook::Nobody()
{
    constexpr Color grey = Color::Hex(0xd8d2c4);
    // Static because looks keep its address after the call returns.
    static const TeamColor nobody{.ColorTextMain = grey, .ColorChromeStrong = grey, .ColorTexture = grey};
    return nobody;
}

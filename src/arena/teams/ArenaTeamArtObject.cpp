#include "arena/teams/ArenaTeamArtObject.h"

#include "engine/scene/SceneObject.h"
#include "sim/entities/OwnerInfo.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"

void ArenaTeamArtObject::SetTeamArt(const QvSim::OwnerInfo& owner)
{
    const QvSim::SimPlayer& player = owner.GetPlayerOwner();
    SetTeamArt(player.CurrentTeam, player.CurrentTeam->TryGetPlayerNumberInTeam(player), false);
}

void ArenaTeamArtObject::SetTeamArt(const QvSim::SimTeam* owner, int playerNumOnTeam, bool isLocked)
{
    if (owner)
        SetTeamArt(owner->TeamNumber, playerNumOnTeam, isLocked);
    else
        ShowOnly(TeamNoneArt);
}

void ArenaTeamArtObject::SetTeamArt(QvSim::TeamNumber team, int playerNumOnTeam, bool isLocked)
{
    if (ClampTeamNumber(team.Value) == 2)
        ShowOnly(isLocked ? LockedToRedArt : TeamRedArt);
    else if (playerNumOnTeam >= 2)
        ShowOnly(isLocked ? LockedToGreenArt : PlayerGreenArt);
    else
        ShowOnly(isLocked ? LockedToBlueArt : TeamBlueArt);
}

void ArenaTeamArtObject::ShowOnly(SceneObject* shown)
{
    for (SceneObject* art :
         {TeamNoneArt, TeamBlueArt, PlayerGreenArt, TeamRedArt, LockedToBlueArt, LockedToGreenArt, LockedToRedArt})
        if (art && art != shown)
            art->SetActive(false);
    if (shown)
        shown->SetActive(true);
}

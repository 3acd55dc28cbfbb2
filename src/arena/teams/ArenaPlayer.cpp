#include "arena/teams/ArenaPlayer.h"

#include "sim/entities/TowerSlot.h"
#include "sim/players/SimTeam.h"

bool ArenaPlayer::MayBuildOn(const QvSim::TowerSlot& slot) const
{
    const QvSim::SimTeam* team = slot.Owner().TryGetTeamOwner();
    if (!team || team != Player.CurrentTeam || slot.HasTower())
        return false;
    const int place = team->TryGetPlayerNumberInTeam(Player);
    return slot.LockedToPlayerNumOnTeam == 0 || place == 0 || place == slot.LockedToPlayerNumOnTeam;
}

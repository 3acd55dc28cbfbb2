#pragma once
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "sim/entities/Gorvald.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

// How far it has come with the rest it takes after a move.
inline float RestedShare(const QvSim::Gorvald& gorvald)
{
    const QvSim::TimedOperation& rest = gorvald.MoveGorvaldCooldownOperation;
    return FixUtil::ShareDone(rest.TotalSeconds(), rest.SecondsRemaining());
}

// The local player's Gorvald as it is now: asked anew each time, since a fallen one's place may be given to the
// enemy's.
inline const QvSim::Gorvald* TryGetLocalGorvald(const ArenaTeamManager& teams, const QvSim::SimWorld& world)
{
    const ArenaPlayer* player = teams.LocalPlayer.Value();
    return player ? world.Querier->Bases.TryGetGorvald(player->PlayerNumber()) : nullptr;
}

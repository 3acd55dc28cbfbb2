#include "sim/entities/OwnerInfo.h"

#include "sim/players/SimPlayer.h"

#include <stdexcept>

namespace QvSim
{

OwnerInfo::OwnerInfo(SimPlayer* player) : _player(player), _playersTeam(player ? &player->CurrentTeam : nullptr) {}

SimPlayer& OwnerInfo::GetPlayerOwner() const
{
    if (!_player)
        throw std::logic_error("Tried getting SimPlayer from OwnerInfo when none has been specified");
    return *_player;
}

SimTeam& OwnerInfo::GetTeamOwner() const
{
    SimTeam* team = TryGetTeamOwner();
    if (!team)
        throw std::logic_error("Tried getting SimTeam from OwnerInfo when none has been specified");
    return *team;
}

} // namespace QvSim

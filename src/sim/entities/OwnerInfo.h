#pragma once

namespace QvSim
{

class SimPlayer;
class SimTeam;

// Who an entity belongs to: a player, a team, or nobody.
class OwnerInfo
{
public:
    OwnerInfo() = default;
    explicit OwnerInfo(SimPlayer* player) : _player(player) {}
    explicit OwnerInfo(SimTeam* team) : _team(team) {}

    SimPlayer* TryGetPlayerOwner() const { return _player; }
    SimTeam* TryGetTeamOwner() const;  // the player's present team, if a player owns it
    SimPlayer& GetPlayerOwner() const; // these two throw when there is none
    SimTeam& GetTeamOwner() const;

private:
    SimPlayer* _player = nullptr;
    SimTeam* _team = nullptr;
};

} // namespace QvSim

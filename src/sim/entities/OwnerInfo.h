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
    explicit OwnerInfo(SimPlayer* player);
    explicit OwnerInfo(SimTeam* team) : _team(team) {}

    SimPlayer* TryGetPlayerOwner() const { return _player; }
    SimTeam* TryGetTeamOwner() const { return _playersTeam ? *_playersTeam : _team; }
    SimPlayer& GetPlayerOwner() const; // these two throw when there is none
    SimTeam& GetTeamOwner() const;

private:
    SimPlayer* _player = nullptr;
    SimTeam* const* _playersTeam = nullptr; // follows the player to another team
    SimTeam* _team = nullptr;
};

} // namespace QvSim

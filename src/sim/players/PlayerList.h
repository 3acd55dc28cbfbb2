#pragma once
#include "sim/players/PlayerNumber.h"

#include <memory>
#include <vector>

namespace QvSim
{

class SimPlayer;

// The players of a battle in the order in which they came in. Every loop over players keeps this order.
class PlayerList
{
public:
    PlayerList();
    ~PlayerList();

    SimPlayer& AddPlayer(std::unique_ptr<SimPlayer> player); // throws when its number is taken
    SimPlayer* TryGetPlayer(PlayerNumber number) const;
    SimPlayer* TryGetLocalPlayer() const; // the first that is played on this device
    const std::vector<std::unique_ptr<SimPlayer>>& AllPlayers() const { return _players; }

private:
    std::vector<std::unique_ptr<SimPlayer>> _players;
};

} // namespace QvSim

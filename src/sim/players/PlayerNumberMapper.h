#pragma once
#include "sim/players/PlayerNumber.h"

#include <vector>

namespace QvSim
{

// Hands out player numbers: one is reserved first, for instance by a lobby, and claimed when its player comes in.
class PlayerNumberMapper
{
public:
    bool GetIsPlayerNumberReserved(PlayerNumber number) const;
    bool GetIsPlayerNumberClaimed(PlayerNumber number) const;

    bool TryReservePlayerNumber(PlayerNumber number); // false when it is reserved already
    PlayerNumber ReserveFirstUnusedPlayerNumber();
    bool TryClaimPlayerNumber(PlayerNumber number); // false when it is not reserved, or claimed already

private:
    std::vector<PlayerNumber> _reserved; // both sorted
    std::vector<PlayerNumber> _claimed;
};

} // namespace QvSim

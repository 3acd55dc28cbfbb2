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
    // These throw std::invalid_argument instead.
    void ReservePlayerNumber(PlayerNumber number);
    void ClaimPlayerNumber(PlayerNumber number);

    const std::vector<PlayerNumber>& AllReservedNumbers() const { return _reserved; } // both sorted
    const std::vector<PlayerNumber>& AllClaimedNumbers() const { return _claimed; }

private:
    std::vector<PlayerNumber> _reserved;
    std::vector<PlayerNumber> _claimed;
};

} // namespace QvSim

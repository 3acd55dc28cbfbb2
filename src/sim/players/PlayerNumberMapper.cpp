/*
 * Keeps reserved and claimed numbers in two sorted vectors, both filled through TryInsert. A claim
 * needs an earlier reservation and leaves it standing, so a claimed number is never handed out
 * again.
 */
#include "sim/players/PlayerNumberMapper.h"

#include "base/Text.h"

#include <algorithm>
#include <stdexcept>

namespace QvSim
{

namespace
{
// Keeps the vector sorted and free of duplicates, on which the binary searches rely: 3 put into 1,
// 2, 4 lands before the 4.
bool TryInsert(std::vector<PlayerNumber>& sorted, PlayerNumber number)
{
    if (number == PlayerNumber::None)
        throw std::invalid_argument(Format("Invalid PlayerNumber '{0}'", number));
    const auto place = std::ranges::lower_bound(sorted, number);
    if (place != sorted.end() && *place == number)
        return false;
    sorted.insert(place, number);
    return true;
}
} // namespace

bool PlayerNumberMapper::GetIsPlayerNumberReserved(PlayerNumber number) const
{
    return std::ranges::binary_search(_reserved, number);
}

bool PlayerNumberMapper::GetIsPlayerNumberClaimed(PlayerNumber number) const
{
    return std::ranges::binary_search(_claimed, number);
}

bool PlayerNumberMapper::TryReservePlayerNumber(PlayerNumber number)
{
    return TryInsert(_reserved, number);
}

PlayerNumber PlayerNumberMapper::ReserveFirstUnusedPlayerNumber()
{
    // Fills gaps first: with 1, 2 and 4 reserved it returns 3, already reserved.
    PlayerNumber number = 1;
    while (!TryReservePlayerNumber(number))
        ++number.Value;
    return number;
}

bool PlayerNumberMapper::TryClaimPlayerNumber(PlayerNumber number)
{
    // None is let through on purpose, so that TryInsert throws for it instead of answering false.
    if (number != PlayerNumber::None && !GetIsPlayerNumberReserved(number))
        return false;
    return TryInsert(_claimed, number);
}

void PlayerNumberMapper::ReservePlayerNumber(PlayerNumber number)
{
    if (!TryReservePlayerNumber(number))
        throw std::invalid_argument(Format("Failed to reserve PlayerNumber '{0}'", number));
}

void PlayerNumberMapper::ClaimPlayerNumber(PlayerNumber number)
{
    if (!TryClaimPlayerNumber(number))
        throw std::invalid_argument(Format("Failed to claim PlayerNumber '{0}'", number));
}

} // namespace QvSim

#include "sim/queriers/CrowdIndex.h"

#include <algorithm>
#include <cstdlib>

namespace QvSim
{

namespace
{
// Fills the last block, and is far from everything.
constexpr std::int32_t Nowhere = INT32_MIN / 2;

// Squares are rounded: whoever is this much further away along one axis is out of reach for certain.
constexpr std::int32_t Certainty = 64;
} // namespace

CrowdIndex::CrowdIndex(int capacity)
    : _x(capacity + BlockSize, Nowhere), _y(_x.size()), _radius(_x.size()), _teams(_x.size())
{
}

void CrowdIndex::Clear()
{
    _count = 0;
    std::ranges::fill(_x, Nowhere);
}

void CrowdIndex::Add(FixedVector2 position, Fixed radius, int teamIndex)
{
    _radius[_count] = radius.Raw();
    _teams[_count] = teamIndex;
    Move(_count++, position);
}

void CrowdIndex::Move(int index, FixedVector2 position)
{
    _x[index] = position.X.Raw();
    _y[index] = position.Y.Raw();
}

// Without a branch in the loop, so that the compiler compares several at once.
std::uint32_t CrowdIndex::FindNear(FixedVector2 position, Fixed radius, int first) const
{
    const std::int32_t x = position.X.Raw();
    const std::int32_t y = position.Y.Raw();
    const std::int32_t reach = std::min(radius.Raw(), INT32_MAX / 2) + Certainty;
    const std::int32_t* blockX = _x.data() + first;
    const std::int32_t* blockY = _y.data() + first;
    const std::int32_t* blockRadius = _radius.data() + first;
    std::uint32_t near = 0;
    for (int i = 0; i < BlockSize; ++i) {
        const std::int32_t farthest = reach + blockRadius[i];
        const bool isNear = (std::abs(blockX[i] - x) <= farthest) & (std::abs(blockY[i] - y) <= farthest);
        near |= isNear ? 1u << i : 0u;
    }
    return near;
}

} // namespace QvSim

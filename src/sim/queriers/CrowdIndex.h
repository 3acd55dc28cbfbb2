#pragma once
#include "base/FixedVector2.h"

#include <vector>

namespace QvSim
{

// Where many entities stand and whose they are, close together in memory, so that a block of them is asked at once who
// of it is near. True only as long as nobody moves, or each move is told.
class CrowdIndex
{
public:
    static constexpr int BlockSize = 16;

    explicit CrowdIndex(int capacity);

    void Clear();
    void Add(FixedVector2 position, Fixed radius, int teamIndex);
    void Move(int index, FixedVector2 position);
    int Count() const { return _count; }
    int TeamIndex(int index) const { return _teams[index]; }

    // Who of the block that starts at `first` may touch the circle: bit i stands for first + i. Nobody who does is left
    // out, but a few may be too far away.
    std::uint32_t FindNear(FixedVector2 position, Fixed radius, int first) const;

private:
    std::vector<std::int32_t> _x;
    std::vector<std::int32_t> _y;
    std::vector<std::int32_t> _radius;
    std::vector<int> _teams;
    int _count = 0;
};

} // namespace QvSim

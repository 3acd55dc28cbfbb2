#include "spare/sim/Formation.h"

#include <algorithm>

namespace QvSim
{

void Formation::Recalculate(FixedVector2 forward, int numSlots)
{
    if (numSlots == static_cast<int>(_offsets.size()) && forward == _forward)
        return;
    _forward = forward;
    _offsets.clear();
    _numWide = std::min(numSlots, 3);
    _numDeep = numSlots == 0 ? 0 : (numSlots + _numWide - 1) / _numWide;
    if (numSlots == 1) {
        _offsets.push_back({});
        return;
    }

    constexpr Fixed Half = Fixed::Ratio(1, 2);
    const Fixed turn = -AngleBetween({0, 1}, forward);
    const Fixed front = (_numDeep - 1) * Spacing * Half;
    for (int row = 0; row < _numDeep; ++row) {
        const int count = std::min(_numWide, numSlots - row * _numWide);
        const Fixed left = -((count - 1) * Spacing) * Half;
        for (int i = 0; i < count; ++i)
            _offsets.push_back(Rotated({left + i * Spacing, front - row * Spacing}, turn));
    }
}

} // namespace QvSim

#pragma once
#include "base/FixedVector2.h"

#include <vector>

namespace QvSim
{

// A block of places, three abreast, turned to face a direction. Offsets count from its middle, front row first.
class Formation
{
public:
    Fixed Spacing = 1;

    // A negative X turns it like a positive one, for the angle has no sign.
    void Recalculate(FixedVector2 forward, int numSlots);

    int NumWide() const { return _numWide; }
    int NumDeep() const { return _numDeep; }
    FixedVector2 ForwardDirection() const { return _forward; }
    const std::vector<FixedVector2>& LocalOffsets() const { return _offsets; }

private:
    std::vector<FixedVector2> _offsets;
    FixedVector2 _forward;
    int _numWide = 0;
    int _numDeep = 0;
};

} // namespace QvSim

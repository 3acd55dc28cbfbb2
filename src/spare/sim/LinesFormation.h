#pragma once
#include "base/FixedVector2.h"

#include <vector>

namespace QvSim
{
class UnitGroup;
}

namespace QvSim::Nav
{

class NavPath;

// Lines of three abreast that follow a path round its bends.
class LinesFormation
{
public:
    static constexpr int MaxLineSize = 3;
    Fixed DistBetweenLines = 1;

    // Lays out `numSlots` places with the first line at `frontDistance` along the path. Without a path the lines stay
    // where they were.
    void Recalculate(const NavPath* path, Fixed frontDistance, int numSlots);
    void Clear();

    const std::vector<FixedVector2>& WorldPositions() const { return _worldPositions; } // front line first, from left

private:
    struct Line {
        FixedVector2 Center;
        FixedVector2 Forward = {1, 0};
    };

    std::vector<Line> _lines;
    std::vector<FixedVector2> _worldPositions;
};

// How a group would stand on the way of its first member. Its slugs walk each by itself.
LinesFormation FormationOf(const UnitGroup& group);

} // namespace QvSim::Nav

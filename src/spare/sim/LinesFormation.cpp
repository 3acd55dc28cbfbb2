#include "spare/sim/LinesFormation.h"

#include "sim/entities/UnitGroup.h"
#include "sim/pathing/UnitNavigation.h"

#include <algorithm>

namespace QvSim::Nav
{

void LinesFormation::Recalculate(const NavPath* path, Fixed frontDistance, int numSlots)
{
    const int numLines = (numSlots + MaxLineSize - 1) / MaxLineSize;
    if (static_cast<int>(_lines.size()) < numLines)
        _lines.resize(numLines);

    _worldPositions.clear();
    for (int i = 0; i < numLines; ++i) {
        Line& line = _lines[i];
        if (path) {
            const NavPathSamplePoint sample = path->Sample(frontDistance - DistBetweenLines * i);
            line = {sample.Position, sample.ForwardDirection};
        }
        const int count = std::min(numSlots - i * MaxLineSize, MaxLineSize);
        const FixedVector2 right{line.Forward.Y, -line.Forward.X};
        FixedVector2 slot = line.Center + -right * (Fixed(count - 1) / 2);
        for (int j = 0; j < count; ++j, slot += right)
            _worldPositions.push_back(slot);
    }
}

void LinesFormation::Clear()
{
    _worldPositions.clear();
}

LinesFormation FormationOf(const UnitGroup& group)
{
    LinesFormation formation;
    if (const UnitNavigation* first = group.GetNavPathFromUnit())
        formation.Recalculate(&first->MainPath(), first->CurrentOrientation().DistAlongPath, group.Count());
    return formation;
}

} // namespace QvSim::Nav

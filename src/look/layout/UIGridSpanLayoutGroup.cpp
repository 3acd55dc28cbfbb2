/*
 * Places each child that carries a UIGridSpanLayoutElement on a grid of equal cells, one axis a
 * call: the inner space less the gutters gives the cell, and the child's start and span give its
 * position and size.
 */
#include "look/layout/UIGridSpanLayoutGroup.h"

void UIGridSpanLayoutGroup::SetLayout(int axis)
{
    const int cells = std::max(1, axis == 0 ? Cols : Rows);
    const float cell = (Inner(axis) - GutterSize * static_cast<float>(cells - 1)) / static_cast<float>(cells);
    const float step = cell + GutterSize;
    for (UIRect* child : Arranged()) {
        const auto* element = child->Object().Get<UIGridSpanLayoutElement>();
        if (!element)
            continue;
        const int start = axis == 0 ? element->ColStartIndex : element->RowStartIndex;
        const int span = axis == 0 ? element->ColSpan : element->RowSpan;
        // A span takes in the gutters within it but not the one after: with cells of 30 and a
        // gutter of 2, a span of 2 measures 32 * 2 - 2 = 62.
        const float size = step * static_cast<float>(span) - GutterSize;
        // From the left and from the top, whichever way the anchor counts.
        const float side = axis == 0 ? element->GridAlignment.X : 1 - element->GridAlignment.Y;
        float position = step * static_cast<float>(start);
        if (side == 1)
            position = step * static_cast<float>(cells - span - start);
        else if (side != 0)
            position += (Inner(axis) - size) / 2;
        PlaceChild(*child, axis, Padding.Before(axis) + position, size);
    }
}

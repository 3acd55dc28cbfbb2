/*
 * Places children row by row in equal columns, then sets the group's own height from the rows.
 */
#include "look/layout/UIFlexibleColumnLayoutGroup.h"

#include "base/Log.h"

void UIFlexibleColumnLayoutGroup::CalculateInput(int axis)
{
    LayoutGroup::CalculateInput(axis);
    const float width = axis == 0 ? Rect().Size().X : 0;
    // No height is asked for here; SetLayout sets it.
    SetTotals(axis, width, width, width);
}

void UIFlexibleColumnLayoutGroup::SetLayout(int axis)
{
    if (Columns <= 0)
        return Log::Error("FlexibleColumnLayoutGroup: illegal number of columns!");
    const auto columns = static_cast<std::size_t>(Columns);
    // With 320 inside, gaps of 10 and three columns, each is 100 wide and they start 110 apart.
    const float width = (Inner(0) - HorizontalSpacing * static_cast<float>(Columns - 1)) / static_cast<float>(Columns);

    const std::vector<UIRect*>& children = Arranged();
    float y = Padding.Top;
    for (std::size_t row = 0; row < children.size(); row += columns) {
        const std::size_t end = std::min(row + columns, children.size());
        float height = 0;
        for (std::size_t i = row; i < end; ++i) {
            // Heights are read as they stand, so widths must be laid out first where they affect
            // height.
            height = std::max(height, children[i]->Size().Y);
            if (axis == 0)
                PlaceChild(*children[i], 0, Padding.Left + static_cast<float>(i - row) * (width + HorizontalSpacing),
                           width);
            else
                PlaceChild(*children[i], 1, y);
        }
        y += height + VerticalSpacing;
    }
    // Takes back the gap added after the last row.
    if (axis == 1)
        Rect().SetHeight(y - VerticalSpacing + Padding.Bottom);
}

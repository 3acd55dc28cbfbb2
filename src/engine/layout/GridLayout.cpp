/*
 * Measures and places children in equal cells, row by row. Without a fixed number of columns, the
 * rows depend on the width, so that has to be settled before the height.
 */
#include "engine/layout/GridLayout.h"

namespace
{
float Length(int cells, float size, float spacing)
{
    // No spacing follows the last cell: 3 cells of 100 with spacing 10 take 320.
    return cells > 0 ? static_cast<float>(cells) * (size + spacing) - spacing : 0;
}
} // namespace

int GridLayout::ColumnCount() const
{
    if (Columns > 0)
        return Columns;
    // The added spacing makes up for the one the last cell lacks: (320 + 10) / 110 gives 3. The
    // small extra keeps rounding from losing a column.
    return std::max(1, static_cast<int>((Inner(0) + Spacing.X + 0.001f) / (CellSize.X + Spacing.X)));
}

void GridLayout::CalculateInput(int axis)
{
    LayoutGroup::CalculateInput(axis);
    const int count = static_cast<int>(Arranged().size());
    if (axis == 0) {
        const float least = Length(std::min(count, std::max(Columns, 1)), CellSize.X, Spacing.X);
        SetTotals(0, least + Padding.Along(0), least + Padding.Along(0), -1);
    } else {
        // Rounds up: 10 children in 7 columns need 2 rows.
        const int rows = (count + ColumnCount() - 1) / ColumnCount();
        const float height = Length(rows, CellSize.Y, Spacing.Y) + Padding.Along(1);
        SetTotals(1, height, height, -1);
    }
}

void GridLayout::SetLayout(int axis)
{
    const int columns = ColumnCount();
    int index = 0;
    for (UIRect* child : Arranged()) {
        const auto cell = static_cast<float>(axis == 0 ? index % columns : index / columns);
        const float size = axis == 0 ? CellSize.X : CellSize.Y;
        const float spacing = axis == 0 ? Spacing.X : Spacing.Y;
        PlaceChild(*child, axis, Padding.Before(axis) + cell * (size + spacing), size);
        index++;
    }
}

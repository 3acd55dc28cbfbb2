#pragma once
#include "engine/layout/LayoutGroup.h"

// Cells of one size in rows from the upper left.
class GridLayout : public LayoutGroup
{
public:
    Vector2 CellSize{100, 100};
    Vector2 Spacing;
    int Columns = 0; // 0: as many as fit

    void CalculateInput(int axis) override;
    void SetLayout(int axis) override;

private:
    int ColumnCount() const;
};

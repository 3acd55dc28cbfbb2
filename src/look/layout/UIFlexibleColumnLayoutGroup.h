#pragma once
#include "engine/layout/LayoutGroup.h"

// Rows of equally wide columns. Each row is as high as its highest child, and the group as high as all of them.
class UIFlexibleColumnLayoutGroup final : public LayoutGroup
{
public:
    float HorizontalSpacing = 0;
    float VerticalSpacing = 0;
    int Columns = 1;

    void CalculateInput(int axis) override;
    void SetLayout(int axis) override;
};

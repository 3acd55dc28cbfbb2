#pragma once
#include "engine/layout/LayoutGroup.h"

// On a child: its size along the group, and its share of the room that is left. Others keep their minimum.
class UIFlexSpanLayoutElement final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    float FixedBaseSize = 0;
    float FlexGrowProportion = 1;
};

// A row or column that shares out its room among its children; across, each fills it.
class UIFlexSpanLayoutGroup final : public LayoutGroup
{
public:
    enum class LayoutDirection { Horizontal, Vertical };
    LayoutDirection Direction = LayoutDirection::Horizontal;
    float Spacing = 0;

    void CalculateInput(int axis) override;
    void SetLayout(int axis) override;

private:
    void LayAlong(int axis);
};

#pragma once
#include "engine/layout/LayoutGroup.h"

// On a child: which cells it covers, counted from the side to which it is aligned. In the middle, the start index moves
// it by so many cells.
class UIGridSpanLayoutElement final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    Vector2 GridAlignment = Anchor::UpperLeft; // a point of Anchor
    int ColStartIndex = 0;
    int RowStartIndex = 0;
    int ColSpan = 1;
    int RowSpan = 1;
};

// A grid of fixed cells, at least one, in which each child says where it stands. Children that don't are left alone.
class UIGridSpanLayoutGroup final : public LayoutGroup
{
public:
    int Cols = 1;
    int Rows = 1;
    float GutterSize = 2;

    void SetLayout(int axis) override;
};

#pragma once
#include "engine/layout/Layout.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/ScrollArea.h"

#include <algorithm>

// Moves what is shorter than its place to the right: by half of the room that is left into the middle, by all of it to
// the edge. The padding must be as the template has it.
inline void MoveShortRow(const ScrollArea& area, float share)
{
    SceneObject& row = *area.Content;
    Layout::RebuildNow(row);
    row.Get<RowLayout>()->Padding.Left += share * std::max(0.0f, area.Rect().Size().X - row.Rect()->Size().X);
    Layout::RebuildNow(row);
}

// As high as its content, in the middle of what is free between the margins.
inline void PlaceInTheMiddle(UIRect& rect, float height, float lower, float upper, float left = 0, float right = 0)
{
    rect.SetAnchors({0, 0.5f}, {1, 0.5f}).SetPivot({0.5f, 0.5f});
    rect.SetAnchoredPosition({(left - right) / 2, (lower - upper) / 2}).SetSizeDelta({-left - right, height});
}

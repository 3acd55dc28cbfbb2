#pragma once
#include "engine/layout/LayoutGroup.h"

// What rows and columns share. Each child gets what it prefers, down to its minimum when room is scarce; children that
// say nothing keep their size. Room that is left goes to the flexible ones.
class LineLayout : public LayoutGroup
{
public:
    float Spacing = 0;
    Vector2 Align = Anchor::UpperLeft; // where the children stand in room that nobody takes
    bool Stretch = false;              // children fill the line across

    void CalculateInput(int axis) override;
    void SetLayout(int axis) override;

protected:
    explicit LineLayout(int along) : _along(along) {}

private:
    void LayAlong();
    void LayAcross(int axis);

    const int _along;
};

#pragma once
#include "engine/layout/LayoutElement.h"
#include "engine/scene/Component.h"

// Says what its object gets in a layout, whatever its other components ask for. Negative values say nothing.
class FixedSize : public Component, public ILayoutElement, public ILayoutIgnorer
{
public:
    static constexpr bool NeedsRect = true;

    float Width = -1;
    float Height = -1;
    float FlexibleWidth = -1;
    float FlexibleHeight = -1;
    int Priority = 1;
    bool Ignored = false; // its place is nobody else's business

    float MinSize(int axis) const override { return axis == 0 ? Width : Height; }
    float PreferredSize(int axis) const override { return axis == 0 ? Width : Height; }
    float FlexibleSize(int axis) const override { return axis == 0 ? FlexibleWidth : FlexibleHeight; }
    int LayoutPriority() const override { return Priority; }
    bool IgnoresLayout() const override { return Ignored; }
};

/*
 * Lays children one after another along one axis, growing them by their shares, and stretches them
 * across the other.
 */
#include "look/layout/UIFlexSpanLayoutGroup.h"

#include "engine/layout/Layout.h"

void UIFlexSpanLayoutGroup::CalculateInput(int axis)
{
    LayoutGroup::CalculateInput(axis);
    const float size = axis == 0 ? Rect().Size().X : Rect().Size().Y;
    // Reports the size it already has, so the children adapt to the group and not the other way
    // round.
    SetTotals(axis, size, size, 0);
}

void UIFlexSpanLayoutGroup::SetLayout(int axis)
{
    // Works because Horizontal is 0 and Vertical is 1, like the axes.
    if (axis == static_cast<int>(Direction))
        return LayAlong(axis);
    for (UIRect* child : Arranged())
        PlaceChild(*child, axis, Padding.Before(axis), Inner(axis));
}

void UIFlexSpanLayoutGroup::LayAlong(int axis)
{
    float fixed = 0, grow = 0;
    for (UIRect* child : Arranged()) {
        const auto* element = child->Object().Get<UIFlexSpanLayoutElement>();
        fixed += element ? element->FixedBaseSize : Layout::MinSize(child->Object(), axis);
        grow += element ? element->FlexGrowProportion : 0;
    }
    const float gaps = Spacing * (static_cast<float>(Arranged().size()) - 1);
    // With 400 inside, gaps of 20 and bases of 100, 50 and 60, 170 is left; shares of 1, 3 and
    // none give 142.5, 177.5 and 60.
    const float room = Inner(axis) - gaps - fixed;

    float position = Padding.Before(axis);
    for (UIRect* child : Arranged()) {
        const auto* element = child->Object().Get<UIFlexSpanLayoutElement>();
        float size = element ? element->FixedBaseSize : Layout::MinSize(child->Object(), axis);
        // When room is lacking, children keep their base size and may run over the end.
        if (element && room > 0 && element->FlexGrowProportion > 0)
            size += room * element->FlexGrowProportion / grow;
        PlaceChild(*child, axis, position, size);
        position += size + Spacing;
    }
}

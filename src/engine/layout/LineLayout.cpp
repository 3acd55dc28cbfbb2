#include "engine/layout/LineLayout.h"
#include "engine/layout/Layout.h"

namespace
{
struct Wish {
    float Min;
    float Preferred;
    float Flexible;
};

Wish WishOf(const UIRect& child, int axis)
{
    const Vector2 size = child.Size();
    const float own = axis == 0 ? size.X : size.Y;
    const float preferred = Layout::PreferredSize(child.Object(), axis, own);
    return {std::min(Layout::MinSize(child.Object(), axis, preferred), preferred), preferred,
            Layout::FlexibleSize(child.Object(), axis)};
}

float Alignment(Vector2 align, int axis)
{
    return axis == 0 ? align.X : 1 - align.Y;
}
} // namespace

void LineLayout::CalculateInput(int axis)
{
    LayoutGroup::CalculateInput(axis);
    Wish total{0, 0, 0};
    for (const UIRect* child : Arranged()) {
        const Wish wish = WishOf(*child, axis);
        if (axis == _along)
            total = {total.Min + wish.Min, total.Preferred + wish.Preferred, total.Flexible + wish.Flexible};
        else
            total = {std::max(total.Min, wish.Min), std::max(total.Preferred, wish.Preferred),
                     std::max(total.Flexible, wish.Flexible)};
    }
    float around = Padding.Along(axis);
    if (axis == _along && !Arranged().empty())
        around += Spacing * static_cast<float>(Arranged().size() - 1);
    SetTotals(axis, total.Min + around, total.Preferred + around, total.Flexible);
}

void LineLayout::SetLayout(int axis)
{
    if (axis == _along)
        LayAlong();
    else
        LayAcross(axis);
}

void LineLayout::LayAlong()
{
    const int axis = _along;
    const float around = Padding.Along(axis);
    const float room = Inner(axis) + around;
    const float scarce = PreferredSize(axis) - MinSize(axis);
    // 1: everybody gets what it prefers; 0: the minimum.
    const float share = scarce > 0 ? std::clamp((room - MinSize(axis)) / scarce, 0.0f, 1.0f) : 1;
    const float left = std::max(0.0f, room - PreferredSize(axis));
    const float flexible = FlexibleSize(axis);

    float position = Padding.Before(axis) + (flexible > 0 ? 0 : left * Alignment(Align, axis));
    for (UIRect* child : Arranged()) {
        const Wish wish = WishOf(*child, axis);
        float size = wish.Min + (wish.Preferred - wish.Min) * share;
        if (flexible > 0)
            size += left * wish.Flexible / flexible;
        PlaceChild(*child, axis, position, size);
        position += size + Spacing;
    }
}

void LineLayout::LayAcross(int axis)
{
    const float room = Inner(axis);
    for (UIRect* child : Arranged()) {
        const Wish wish = WishOf(*child, axis);
        const float size = Stretch || wish.Flexible > 0 ? room : std::clamp(room, wish.Min, wish.Preferred);
        PlaceChild(*child, axis, Padding.Before(axis) + (room - size) * Alignment(Align, axis), size);
    }
}

/*
 * Places the children in CalculateInput alone, so SetLayout has nothing to do; the axis makes no
 * difference to the result.
 */
#include "spare/look/ButtonRadialLayout.h"

#include <numbers>

void ButtonRadialLayout::CalculateInput(int axis)
{
    LayoutGroup::CalculateInput(axis);
    std::vector<UIRect*> placed;
    for (const auto& child : Object().Children())
        if (child->IsSwitchedOn() || !OnlyLayoutVisible)
            placed.push_back(child->Rect());
    const int count = static_cast<int>(placed.size()), places = std::max(MinimalNumber, count);
    // From 0 to 90 degrees with 4 places the step is 30; two children then start at 0 + 30 * 2 *
    // 0.5 and stand at 30 and 60.
    const float step = places > 1 ? (EndAngle - StartAngle) / static_cast<float>(places - 1) : 0;
    float angle = StartAngle + step * static_cast<float>(places - count) * 0.5f;
    for (UIRect* child : placed) {
        const float radians = angle * std::numbers::pi_v<float> / 180;
        child->SetPivot(Anchor::Center).SetAnchor(Anchor::Center);
        child->SetAnchoredPosition(Vector2{std::cos(radians), std::sin(radians)} * Distance);
        angle += step;
    }
}

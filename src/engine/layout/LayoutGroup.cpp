#include "engine/layout/LayoutGroup.h"

namespace
{
bool IsIgnored(const SceneObject& child)
{
    bool anyAsks = false;
    for (const auto& component : child.Components()) {
        const auto* ignorer = dynamic_cast<const ILayoutIgnorer*>(component.get());
        if (ignorer && !ignorer->IgnoresLayout())
            return false;
        anyAsks |= ignorer != nullptr;
    }
    return anyAsks;
}
} // namespace

void LayoutGroup::CalculateInput(int /*axis*/)
{
    _children.clear();
    for (const auto& child : Object().Children())
        if (child->Rect() && child->IsActive() && !IsIgnored(*child))
            _children.push_back(child->Rect());
}

float LayoutGroup::Inner(int axis) const
{
    const Vector2 size = Rect().Size();
    return (axis == 0 ? size.X : size.Y) - Padding.Along(axis);
}

void LayoutGroup::PlaceChild(UIRect& child, int axis, float position)
{
    const Vector2 size = child.Size();
    PlaceChild(child, axis, position, axis == 0 ? size.X : size.Y);
}

void LayoutGroup::PlaceChild(UIRect& child, int axis, float position, float size)
{
    PlaceChildWithScale(child, axis, position, size, 1);
}

void LayoutGroup::PlaceChildWithScale(UIRect& child, int axis, float position, float size, float scale)
{
    const Vector2 before = child.Size();
    child.SetAnchor(Anchor::UpperLeft);
    child.SetSizeDelta(axis == 0 ? Vector2{size, before.Y} : Vector2{before.X, size});
    const Vector2 place = child.AnchoredPosition();
    const Vector2 pivot = child.Pivot();
    child.SetAnchoredPosition(axis == 0 ? Vector2{position + size * pivot.X * scale, place.Y}
                                        : Vector2{place.X, -position - size * (1 - pivot.Y) * scale});
}

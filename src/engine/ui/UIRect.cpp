#include "engine/ui/UIRect.h"

UIRect& UIRect::Place(Vector2 anchor, Vector2 position, Vector2 size)
{
    _pivot = anchor;
    _anchoredPosition = position;
    _sizeDelta = size;
    return SetAnchors(anchor, anchor);
}

UIRect& UIRect::Fill(float left, float right, float lower, float upper)
{
    _sizeDelta = {-left - right, -lower - upper};
    _anchoredPosition = Vector2{left, lower} + _sizeDelta * _pivot;
    return SetAnchors({0, 0}, {1, 1});
}

UIRect& UIRect::SetAnchors(Vector2 min, Vector2 max)
{
    _anchorMin = min;
    _anchorMax = max;
    SizeMayChange();
    return *this;
}

UIRect& UIRect::SetPivot(Vector2 pivot)
{
    _pivot = pivot;
    SizeMayChange();
    return *this;
}

UIRect& UIRect::SetAnchoredPosition(Vector2 position)
{
    MoveBy(position - _anchoredPosition);
    return *this;
}

UIRect& UIRect::SetSizeDelta(Vector2 delta)
{
    if (delta.X == _sizeDelta.X && delta.Y == _sizeDelta.Y)
        return *this;
    _sizeDelta = delta;
    SizeMayChange();
    return *this;
}

UIRect& UIRect::SetSize(Vector2 size)
{
    return SetSizeDelta(_sizeDelta + size - Size());
}

UIRect& UIRect::SetSize(int axis, float size)
{
    return SetSize(axis == 0 ? Vector2{size, Size().Y} : Vector2{Size().X, size});
}

Vector2 UIRect::Size() const
{
    Resolve();
    return _size;
}

Rectangle UIRect::Area() const
{
    const Vector2 size = Size();
    return {-size.X * _pivot.X, -size.Y * _pivot.Y, size.X, size.Y};
}

const UIRect* UIRect::ParentRect() const
{
    return Object()._parent ? Object()._parent->_rect : nullptr;
}

void UIRect::Resolve() const
{
    if (!_isOld)
        return;
    _isOld = false;
    const UIRect* parent = ParentRect();
    const Vector2 outer = parent ? parent->Size() : Vector2{};
    const Vector2 outerPivot = parent ? parent->_pivot : Vector2{};
    _size = outer * (_anchorMax - _anchorMin) + _sizeDelta;
    const Vector2 anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
    const Vector2 place = outer * (anchor - outerPivot) + _anchoredPosition;
    Object()._position = {place, Object()._position.Z};
}

void UIRect::SizeMayChange()
{
    if (std::exchange(_isOld, true))
        return;
    Object().WorldChanged();
    for (const auto& child : Object()._children)
        if (child->_rect)
            child->_rect->SizeMayChange();
}

void UIRect::MoveBy(Vector2 offset)
{
    if (offset.X == 0 && offset.Y == 0)
        return;
    _anchoredPosition += offset;
    if (!_isOld)
        Object()._position += offset;
    Object().WorldChanged();
}

void UIRect::ContentChanged()
{
    for (SceneObject* object = &Object(); object && object->_rect; object = object->_parent)
        ++object->_rect->_contentVersion;
}

void UIRect::TreeChanged()
{
    for (SceneObject* object = &Object(); object && object->_rect; object = object->_parent) {
        ++object->_rect->_contentVersion;
        ++object->_rect->_treeVersion;
    }
}

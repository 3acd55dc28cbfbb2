#pragma once
#include "engine/math/Rectangle.h"
#include "engine/scene/SceneObject.h"

// Points of a parent or of a rectangle, as fractions of its size from the lower left corner.
namespace Anchor
{
inline constexpr Vector2 UpperLeft{0, 1}, Upper{0.5f, 1}, UpperRight{1, 1};
inline constexpr Vector2 Left{0, 0.5f}, Center{0.5f, 0.5f}, Right{1, 0.5f};
inline constexpr Vector2 LowerLeft{0, 0}, Lower{0.5f, 0}, LowerRight{1, 0};
} // namespace Anchor

// The rectangle of an object on a canvas; y points up, and the pivot is the object's local origin.
// Each axis is sized as the share of the parent between the anchors plus the size delta.
// Anchors and pivot leave the anchored position and size delta as they are: set them first.
class UIRect final : public Component
{
public:
    // The usual ways to stand in the parent.
    UIRect& Place(Vector2 anchor, Vector2 position, Vector2 size); // the anchor is also the pivot
    UIRect& Fill(float margin = 0) { return Fill(margin, margin, margin, margin); }
    UIRect& Fill(float left, float right, float lower, float upper); // margins

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 AnchoredPosition() const { return _anchoredPosition; }
    Vector2 SizeDelta() const { return _sizeDelta; }
    UIRect& SetAnchor(Vector2 both) { return SetAnchors(both, both); }
    UIRect& SetAnchors(Vector2 min, Vector2 max);
    UIRect& SetPivot(Vector2 pivot);
    UIRect& SetAnchoredPosition(Vector2 position);
    UIRect& SetSizeDelta(Vector2 delta);

    Vector2 Size() const;
    Rectangle Area() const;                // in local units, around the pivot
    UIRect& SetSize(Vector2 size);         // keeps the anchors
    UIRect& SetSize(int axis, float size); // 0 is the width, 1 the height
    UIRect& SetWidth(float width) { return SetSize(0, width); }
    UIRect& SetHeight(float height) { return SetSize(1, height); }

    // Call it when a component asks its parent's layout for another size.
    void ContentChanged();
    // Count up when something changes here or below: what a layout depends on; which objects and components are active.
    unsigned ContentVersion() const { return _contentVersion; }
    unsigned TreeVersion() const { return _treeVersion; }

private:
    friend class Hooks;
    friend class SceneObject;

    const UIRect* ParentRect() const;
    void Resolve() const; // size, and the object's local position
    void SizeMayChange();
    void MoveBy(Vector2 offset);
    void TreeChanged();

    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition;
    Vector2 _sizeDelta{100, 100};
    mutable Vector2 _size;
    mutable bool _isOld = true; // and so are those of all children
    unsigned _contentVersion = 0;
    unsigned _treeVersion = 0;
};

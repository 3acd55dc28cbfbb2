/*
 * Describes a rectangle by its lower left corner and its size, and derives the other edges from
 * them, so a change of X or Y moves the whole. Intersection and Union work on the edges and go
 * back through Between.
 */
#pragma once
#include "engine/math/Vector2.h"

// An upright rectangle from its lower left corner: y points up.
struct Rectangle {
    float X = 0;
    float Y = 0;
    float Width = 0;
    float Height = 0;

    static constexpr Rectangle Between(Vector2 lower, Vector2 upper)
    {
        return {lower.X, lower.Y, upper.X - lower.X, upper.Y - lower.Y};
    }
    static constexpr Rectangle Around(Vector2 center, Vector2 size)
    {
        return {center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y};
    }

    constexpr float Right() const { return X + Width; }
    constexpr float Top() const { return Y + Height; }
    constexpr Vector2 Lower() const { return {X, Y}; }
    constexpr Vector2 Upper() const { return {Right(), Top()}; }
    constexpr Vector2 Size() const { return {Width, Height}; }
    constexpr Vector2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    constexpr bool IsEmpty() const { return Width <= 0 || Height <= 0; }
    // The point at fractions of the width and height.
    constexpr Vector2 At(Vector2 fraction) const { return {X + Width * fraction.X, Y + Height * fraction.Y}; }

    constexpr bool Contains(Vector2 point) const
    {
        // The left and lower edges belong to the rectangle, the right and top ones don't, so a
        // point on the border of two neighbours lies in just one of them.
        return point.X >= X && point.X < Right() && point.Y >= Y && point.Y < Top();
    }
    constexpr bool Overlaps(const Rectangle& other) const
    {
        // Strict on all sides: rectangles that only share an edge don't overlap.
        return X < other.Right() && other.X < Right() && Y < other.Top() && other.Y < Top();
    }
    // Smaller by the margin on each side; a negative margin makes it larger.
    constexpr Rectangle Inset(float margin) const
    {
        // A margin above half the width turns the width negative, which IsEmpty counts as empty:
        // 10 wide with a margin of 6 gives -2.
        return {X + margin, Y + margin, Width - 2 * margin, Height - 2 * margin};
    }
    constexpr Rectangle Moved(Vector2 by) const { return {X + by.X, Y + by.Y, Width, Height}; }

    constexpr bool operator==(const Rectangle&) const = default;
};

// What both cover; without size where they don't meet.
constexpr Rectangle Intersection(const Rectangle& a, const Rectangle& b)
{
    Vector2 lower{std::max(a.X, b.X), std::max(a.Y, b.Y)};
    Vector2 upper{std::min(a.Right(), b.Right()), std::min(a.Top(), b.Top())};
    // Where they don't meet, upper falls below lower and is raised to it: spans 0 to 2 and 5 to 9
    // give lower 5 and upper 2, so width 0 and not -3.
    return Rectangle::Between(lower, {std::max(lower.X, upper.X), std::max(lower.Y, upper.Y)});
}
// Empty rectangles count as well: one of size 0 at the origin stretches the result to the origin.
constexpr Rectangle Union(const Rectangle& a, const Rectangle& b)
{
    return Rectangle::Between({std::min(a.X, b.X), std::min(a.Y, b.Y)},
                              {std::max(a.Right(), b.Right()), std::max(a.Top(), b.Top())});
}

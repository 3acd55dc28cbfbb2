#pragma once
#include "base/Fixed.h"

// A point or a direction on the battle map. Its Y is the Z of tiles.
struct FixedVector2 {
    Fixed X;
    Fixed Y;

    constexpr bool operator==(const FixedVector2&) const = default;
    constexpr FixedVector2 operator-() const { return {-X, -Y}; }
    constexpr FixedVector2& operator+=(FixedVector2 other) { return *this = {X + other.X, Y + other.Y}; }
    constexpr FixedVector2& operator-=(FixedVector2 other) { return *this = {X - other.X, Y - other.Y}; }
    friend constexpr FixedVector2 operator+(FixedVector2 a, FixedVector2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr FixedVector2 operator-(FixedVector2 a, FixedVector2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr FixedVector2 operator*(FixedVector2 a, Fixed factor) { return {a.X * factor, a.Y * factor}; }
    friend constexpr FixedVector2 operator/(FixedVector2 a, Fixed divisor) { return {a.X / divisor, a.Y / divisor}; }
};

constexpr Fixed Dot(FixedVector2 a, FixedVector2 b)
{
    return a.X * b.X + a.Y * b.Y;
}
constexpr Fixed ManhattanDistance(FixedVector2 a, FixedVector2 b)
{
    return Abs(a.X - b.X) + Abs(a.Y - b.Y);
}
constexpr FixedVector2 Lerp(FixedVector2 a, FixedVector2 b, Fixed t)
{
    return {Lerp(a.X, b.X, t), Lerp(a.Y, b.Y, t)};
}

// Squares wrap beyond a length of about 181: compare only what stands on one map.
constexpr Fixed SquaredMagnitude(FixedVector2 vector)
{
    return Dot(vector, vector);
}
constexpr Fixed SquaredDistance(FixedVector2 a, FixedVector2 b)
{
    return SquaredMagnitude(a - b);
}

Fixed Magnitude(FixedVector2 vector);           // at most 256
Fixed Distance(FixedVector2 a, FixedVector2 b); // the root of the squared distance: may differ from the magnitude
FixedVector2 Normalized(FixedVector2 vector);   // the zero vector stays as it is
FixedVector2 Rotated(FixedVector2 vector, Fixed angle);
Fixed AngleBetween(FixedVector2 unitA, FixedVector2 unitB);

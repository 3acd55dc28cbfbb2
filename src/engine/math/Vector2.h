/*
 * Gives flat vectors their arithmetic, lengths and blends. The operators work on X and Y
 * separately, even between two vectors; Dot is the product that gives one number, and the lengths
 * are built on it.
 */
#pragma once
#include "engine/math/Scalar.h"

// A point, size or direction on the screen or on a flat surface: x right, y up.
struct Vector2 {
    float X = 0;
    float Y = 0;

    constexpr Vector2 operator-() const { return {-X, -Y}; }
    constexpr Vector2& operator+=(Vector2 other) { return *this = {X + other.X, Y + other.Y}; }
    constexpr Vector2& operator-=(Vector2 other) { return *this = {X - other.X, Y - other.Y}; }
    constexpr Vector2& operator*=(float factor) { return *this = {X * factor, Y * factor}; }
    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr Vector2 operator*(Vector2 a, float factor) { return {a.X * factor, a.Y * factor}; }
    friend constexpr Vector2 operator*(float factor, Vector2 a) { return a * factor; }
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.X * b.X, a.Y * b.Y}; }
    friend constexpr Vector2 operator/(Vector2 a, float divisor) { return {a.X / divisor, a.Y / divisor}; }
    friend constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.X / b.X, a.Y / b.Y}; }

    // Equal when too close to tell apart.
    friend constexpr bool operator==(Vector2 a, Vector2 b)
    {
        // Compares the squared distance with the square of 0.00001, which spares the root.
        // Equality doesn't carry over: a may equal b and b equal c while a differs from c.
        return (a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y) < 1e-10f;
    }
};

constexpr float Dot(Vector2 a, Vector2 b)
{
    return a.X * b.X + a.Y * b.Y;
}
constexpr float SquaredMagnitude(Vector2 vector)
{
    // Enough for comparing lengths, and without the root it can run at compile time.
    return Dot(vector, vector);
}
inline float Magnitude(Vector2 vector)
{
    return std::sqrt(SquaredMagnitude(vector));
}
inline float Distance(Vector2 a, Vector2 b)
{
    return Magnitude(a - b);
}
// A vector no longer than 0.00001 gives the zero vector.
inline Vector2 Normalized(Vector2 vector)
{
    float length = Magnitude(vector);
    // Dividing by a length of 0 would give NaN, which spreads through later sums.
    return length > 0.00001f ? vector / length : Vector2{};
}
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t)
{
    return {Lerp(a.X, b.X, t), Lerp(a.Y, b.Y, t)};
}
inline Vector2 MoveTowards(Vector2 from, Vector2 to, float greatestStep)
{
    float distance = Distance(from, to);
    // Lands on the target instead of stepping past it: from 0 to 10 by steps of 4 goes 4, 8, 10.
    // Equal points with a step of 0 return here before the division by 0.
    return distance <= greatestStep ? to : Lerp(from, to, greatestStep / distance);
}

#pragma once
#include "engine/math/Vector2.h"

// A point or direction in the world, which is left-handed: x right, y up, z away. One unit is one map tile.
struct Vector3 {
    float X = 0;
    float Y = 0;
    float Z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z) : X(x), Y(y), Z(z) {}
    constexpr Vector3(Vector2 flat, float z = 0) : X(flat.X), Y(flat.Y), Z(z) {} // as on a canvas

    // A point of the battle map, whose y runs away from the viewer.
    static constexpr Vector3 OnGround(Vector2 place, float height = 0) { return {place.X, height, place.Y}; }
    constexpr Vector2 Ground() const { return {X, Z}; }
    constexpr Vector2 Flat() const { return {X, Y}; }

    constexpr Vector3 operator-() const { return {-X, -Y, -Z}; }
    constexpr Vector3& operator+=(const Vector3& other) { return *this = *this + other; }
    constexpr Vector3& operator-=(const Vector3& other) { return *this = *this - other; }
    constexpr Vector3& operator*=(float factor) { return *this = *this * factor; }
    friend constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend constexpr Vector3 operator*(const Vector3& a, float factor)
    {
        return {a.X * factor, a.Y * factor, a.Z * factor};
    }
    friend constexpr Vector3 operator*(float factor, const Vector3& a) { return a * factor; }
    friend constexpr Vector3 operator*(const Vector3& a, const Vector3& b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
    friend constexpr Vector3 operator/(const Vector3& a, float divisor)
    {
        return {a.X / divisor, a.Y / divisor, a.Z / divisor};
    }

    // Equal when too close to tell apart.
    friend constexpr bool operator==(const Vector3& a, const Vector3& b)
    {
        float x = a.X - b.X, y = a.Y - b.Y, z = a.Z - b.Z;
        return x * x + y * y + z * z < 1e-10f;
    }
};

constexpr float Dot(const Vector3& a, const Vector3& b)
{
    return a.X * b.X + a.Y * b.Y + a.Z * b.Z;
}
constexpr Vector3 Cross(const Vector3& a, const Vector3& b)
{
    return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
}
constexpr float SquaredMagnitude(const Vector3& vector)
{
    return Dot(vector, vector);
}
inline float Magnitude(const Vector3& vector)
{
    return std::sqrt(SquaredMagnitude(vector));
}
inline float Distance(const Vector3& a, const Vector3& b)
{
    return Magnitude(a - b);
}
// A vector no longer than 0.00001 gives the zero vector.
inline Vector3 Normalized(const Vector3& vector)
{
    float length = Magnitude(vector);
    return length > 0.00001f ? vector / length : Vector3{};
}
constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float t)
{
    return a + (b - a) * t;
}
inline Vector3 MoveTowards(const Vector3& from, const Vector3& to, float greatestStep)
{
    float distance = Distance(from, to);
    return distance <= greatestStep ? to : Lerp(from, to, greatestStep / distance);
}

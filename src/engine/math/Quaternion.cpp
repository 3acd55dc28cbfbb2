#include "engine/math/Quaternion.h"

Quaternion Quaternion::Around(const Vector3& unitAxis, float degrees)
{
    float half = Radians(degrees) / 2;
    Vector3 part = unitAxis * std::sin(half);
    return {part.X, part.Y, part.Z, std::cos(half)};
}

Quaternion Quaternion::Euler(const Vector3& degrees)
{
    return Around({0, 1, 0}, degrees.Y) * Around({1, 0, 0}, degrees.X) * Around({0, 0, 1}, degrees.Z);
}

Quaternion Quaternion::Look(const Vector3& forward, const Vector3& up)
{
    Vector3 away = Normalized(forward);
    if (away == Vector3{})
        return {};
    Vector3 right = Normalized(Cross(up, away));
    if (right == Vector3{}) // straight up or down: any right will do, so the least turned one
        right = Normalized(Cross(away.Y > 0 ? Vector3{0, 0, -1} : Vector3{0, 0, 1}, away));
    Vector3 top = Cross(away, right);

    // From the rotation matrix with the columns right, top, away; the largest part is found first, for accuracy.
    float trace = right.X + top.Y + away.Z;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        return {(top.Z - away.Y) / s, (away.X - right.Z) / s, (right.Y - top.X) / s, s / 4};
    }
    if (right.X > top.Y && right.X > away.Z) {
        float s = std::sqrt(1 + right.X - top.Y - away.Z) * 2;
        return {s / 4, (top.X + right.Y) / s, (away.X + right.Z) / s, (top.Z - away.Y) / s};
    }
    if (top.Y > away.Z) {
        float s = std::sqrt(1 + top.Y - right.X - away.Z) * 2;
        return {(top.X + right.Y) / s, s / 4, (away.Y + top.Z) / s, (away.X - right.Z) / s};
    }
    float s = std::sqrt(1 + away.Z - right.X - top.Y) * 2;
    return {(away.X + right.Z) / s, (away.Y + top.Z) / s, s / 4, (right.Y - top.X) / s};
}

// A turn that is only rounding reads as none.
static float ReadAngle(float radians)
{
    float degrees = Degrees(radians);
    return std::abs(degrees) < 0.0005f ? 0 : WrapAngle(degrees);
}

Vector3 Quaternion::EulerAngles() const
{
    Vector3 away = *this * Vector3{0, 0, 1};
    float x = std::atan2(-away.Y, std::hypot(away.X, away.Z));
    Vector3 right = *this * Vector3{1, 0, 0};
    Vector3 top = *this * Vector3{0, 1, 0};
    if (std::abs(away.Y) > 0.99999f) // looking straight up or down: the turn about z is told as one about y
        return {ReadAngle(x), ReadAngle(std::atan2(-right.Z, right.X)), 0};
    return {ReadAngle(x), ReadAngle(std::atan2(away.X, away.Z)), ReadAngle(std::atan2(right.Y, top.Y))};
}

Quaternion operator*(const Quaternion& a, const Quaternion& b)
{
    return {a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y, a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
            a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X, a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z};
}

Vector3 operator*(const Quaternion& rotation, const Vector3& vector)
{
    Vector3 axis{rotation.X, rotation.Y, rotation.Z};
    Vector3 turn = Cross(axis, vector) * 2;
    return vector + turn * rotation.W + Cross(axis, turn);
}

bool operator==(const Quaternion& a, const Quaternion& b)
{
    return std::abs(a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W) > 1 - 1e-6f;
}

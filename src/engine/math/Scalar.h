#pragma once
#include <algorithm>
#include <cmath>

// Angles are degrees everywhere; only the standard library wants radians.
inline constexpr float Pi = 3.14159265358979f;

constexpr float Radians(float degrees)
{
    return degrees * (Pi / 180);
}
constexpr float Degrees(float radians)
{
    return radians * (180 / Pi);
}
constexpr float Lerp(float a, float b, float t)
{
    return a + (b - a) * t;
}
constexpr float Clamp01(float value)
{
    return std::clamp(value, 0.0f, 1.0f);
}
// Where the value stands between a and b: 0 at a, 1 at b.
constexpr float InverseLerp(float a, float b, float value)
{
    return a == b ? 0 : Clamp01((value - a) / (b - a));
}
constexpr float MoveTowards(float from, float to, float greatestStep)
{
    return std::abs(to - from) <= greatestStep ? to : from + (to > from ? greatestStep : -greatestStep);
}
// The same direction as an angle from 0 to below 360.
inline float WrapAngle(float degrees)
{
    float wrapped = std::fmod(degrees, 360.0f);
    if (wrapped < 0)
        wrapped += 360;
    return wrapped >= 360 ? 0 : wrapped;
}

#pragma once
#include "base/FixedVector2.h"
#include "engine/math/Vector3.h"

// Between the battle's numbers and those of the picture. A place (x, y) of the battle is seen at (x, 0, y).
namespace FixUtil
{
inline Fixed FromFloat(float number) // throws std::overflow_error beyond the whole numbers of 32 bits
{
    return Fixed(number);
}
inline Vector3 ToVec3(FixedVector2 place)
{
    return {place.X.ToFloat(), 0, place.Y.ToFloat()};
}
inline Vector3 ToVec3(std::int32_t rawX, std::int32_t rawZ)
{
    return ToVec3({Fixed::FromRaw(rawX), Fixed::FromRaw(rawZ)});
}
inline FixedVector2 FromVec3(const Vector3& point) // its height is dropped
{
    return {FromFloat(point.X), FromFloat(point.Z)};
}
inline float ShareDone(Fixed totalSeconds, Fixed secondsLeft) // how far a wait has come, 0 to 1
{
    return totalSeconds > 0 ? 1 - secondsLeft.ToFloat() / totalSeconds.ToFloat() : 1;
}
} // namespace FixUtil

#pragma once
#include <compare>
#include <concepts>
#include <cstdint>
#include <string>

// The number of the battle: 32 bits, 16 of them behind the point. Every device computes the same bits.
// Sums wrap; products and quotients round to the nearest step; a quotient by zero is 0.
class Fixed
{
public:
    constexpr Fixed() = default;
    template <std::integral Integer>
    constexpr Fixed(Integer whole) : _raw(static_cast<std::int32_t>(static_cast<std::uint32_t>(whole) << 16))
    {
    }
    // Rounds to the nearest step. Throws std::overflow_error beyond the whole numbers of 32 bits.
    template <std::floating_point Float>
    explicit constexpr Fixed(Float value) : _raw(RawFromDouble(static_cast<double>(value)))
    {
    }

    static constexpr Fixed FromRaw(std::int32_t raw);
    static constexpr Fixed Ratio(std::int32_t numerator, std::int32_t denominator);
    static constexpr Fixed Max() { return FromRaw(INT32_MAX); }

    constexpr std::int32_t Raw() const { return _raw; }
    constexpr int ToInt() const { return _raw > 0 ? _raw >> 16 : (_raw + 65535) >> 16; } // towards zero
    constexpr double ToDouble() const { return _raw / 65536.0; }
    constexpr float ToFloat() const { return static_cast<float>(ToDouble()); }
    std::string ToString() const; // "-2.5": at most six digits behind the point, no trailing zeros

    constexpr auto operator<=>(const Fixed&) const = default;
    constexpr Fixed operator-() const { return FromRaw(Wrap(0u - Bits())); }
    constexpr Fixed& operator+=(Fixed other) { return *this = *this + other; }
    constexpr Fixed& operator-=(Fixed other) { return *this = *this - other; }
    constexpr Fixed& operator*=(Fixed other) { return *this = *this * other; }
    constexpr Fixed& operator/=(Fixed other) { return *this = *this / other; }
    friend constexpr Fixed operator+(Fixed a, Fixed b) { return FromRaw(Wrap(a.Bits() + b.Bits())); }
    friend constexpr Fixed operator-(Fixed a, Fixed b) { return FromRaw(Wrap(a.Bits() - b.Bits())); }
    friend constexpr Fixed operator*(Fixed a, Fixed b)
    {
        return FromRaw(static_cast<std::int32_t>((std::int64_t{a._raw} * b._raw + 32768) >> 16));
    }
    friend constexpr Fixed operator/(Fixed a, Fixed b) { return Ratio(a._raw, b._raw); }

private:
    constexpr std::uint32_t Bits() const { return static_cast<std::uint32_t>(_raw); }
    static constexpr std::int32_t Wrap(std::uint32_t bits) { return static_cast<std::int32_t>(bits); }
    static constexpr std::int32_t RawFromDouble(double value);
    [[noreturn]] static void ThrowOverflow();

    std::int32_t _raw = 0;
};

constexpr Fixed Fixed::FromRaw(std::int32_t raw)
{
    Fixed result;
    result._raw = raw;
    return result;
}

constexpr Fixed Fixed::Ratio(std::int32_t numerator, std::int32_t denominator)
{
    if (denominator == 0)
        return {};
    return FromRaw(static_cast<std::int32_t>(((std::int64_t{numerator} << 17) / denominator + 1) >> 1));
}

// By way of 32 bits behind the point, as all design numbers come: halves round up twice.
constexpr std::int32_t Fixed::RawFromDouble(double value)
{
    if (!(value >= -2147483648.0 && value < 2147483648.0))
        ThrowOverflow();
    auto whole = static_cast<std::int64_t>(value);
    if (static_cast<double>(whole) > value)
        --whole;
    const auto fraction = static_cast<std::int64_t>((value - static_cast<double>(whole)) * 4294967296.0 + 0.5);
    return static_cast<std::int32_t>((whole * 4294967296 + fraction + 32768) >> 16);
}

constexpr Fixed Abs(Fixed value)
{
    return value < 0 ? -value : value;
}
constexpr Fixed Min(Fixed a, Fixed b)
{
    return b < a ? b : a;
}
constexpr Fixed Max(Fixed a, Fixed b)
{
    return a < b ? b : a;
}
// The upper bound wins when the bounds are crossed.
constexpr Fixed Clamp(Fixed value, Fixed lower, Fixed upper)
{
    return Min(Max(value, lower), upper);
}
constexpr Fixed Lerp(Fixed a, Fixed b, Fixed t)
{
    return a + (b - a) * t;
}
constexpr Fixed Round(Fixed value)
{
    return Fixed::FromRaw((value + Fixed::FromRaw(32768)).Raw() & ~0xFFFF);
}

Fixed SquareRoot(Fixed value); // throws std::domain_error below zero

// Angles are in degrees.
Fixed Cosine(Fixed angle);
Fixed Sine(Fixed angle);
Fixed ArcTangent(Fixed y, Fixed x); // -180 to 180; 0 for the zero vector
Fixed ArcSine(Fixed sine);
Fixed ArcCosine(Fixed cosine);

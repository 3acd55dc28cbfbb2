/*
 * Holds a colour as four floats and does its arithmetic channel by channel, opacity included.
 * Nothing is clamped, so results can leave the range from 0 to 1 if the input does.
 */
#pragma once
#include "engine/math/Scalar.h"
#include <cstdint>
#include <optional>
#include <string_view>

// Red, green, blue and opacity, each from 0 to 1.
struct Color {
    float R = 1;
    float G = 1;
    float B = 1;
    float A = 1;

    static constexpr Color Hex(uint32_t rgb, float opacity = 1) // Hex(0xffcc00)
    {
        // The shift binds tighter than the mask, so each channel is moved down first: 0xffcc00
        // gives 255, 204 and 0, thus 1, 0.8 and 0.
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, opacity};
    }
    // "#RRGGBB", "#RRGGBBAA" or the name of a colour, such as "red".
    static std::optional<Color> Parse(std::string_view text);

    constexpr Color WithAlpha(float opacity) const { return {R, G, B, opacity}; }
    constexpr Color Faded(float factor) const { return {R, G, B, A * factor}; }

    friend constexpr Color operator*(const Color& a, const Color& b)
    {
        return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A};
    }
    constexpr bool operator==(const Color&) const = default;
};

constexpr Color Lerp(const Color& a, const Color& b, float t)
{
    return {Lerp(a.R, b.R, t), Lerp(a.G, b.G, t), Lerp(a.B, b.B, t), Lerp(a.A, b.A, t)};
}

namespace Colors
{
inline constexpr Color White{1, 1, 1};
inline constexpr Color Black{0, 0, 0};
// White without opacity: a blend from White to it fades without darkening.
inline constexpr Color Clear{1, 1, 1, 0};
inline constexpr Color Red{1, 0, 0};
inline constexpr Color Green{0, 1, 0};
inline constexpr Color Blue{0, 0, 1};
inline constexpr Color Yellow{1, 1, 0};
} // namespace Colors

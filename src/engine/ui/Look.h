#pragma once
#include "engine/math/Color.h"

// The one look of all common widgets.
namespace Look
{
inline constexpr Color Panel = Color::Hex(0x2a2440, 0.96f);
inline constexpr Color Button = Color::Hex(0x5b4bb7);
inline constexpr Color Accent = Color::Hex(0xf2a541); // what is chosen, filled or asks to be pressed
inline constexpr Color Field = Color::Hex(0x17132a);
inline constexpr Color Text = Color::Hex(0xf6f1e7);
inline constexpr Color FaintText = Color::Hex(0xa79fc4);

inline constexpr float Radius = 12;
inline constexpr float ButtonDepth = 5;
inline constexpr float ButtonHeight = 56;
} // namespace Look

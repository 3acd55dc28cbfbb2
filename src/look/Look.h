#pragma once
#include "engine/math/Color.h"
#include "engine/math/Vector2.h"

// The colours and sizes that all screens share. Sizes are units of a canvas: 1280 × 720 always fit, and on a phone a
// unit is half a pixel.
namespace Look
{
inline constexpr Color Ink = Color::Hex(0x38284a); // outlines and text
inline constexpr Color QuietInk = Color::Hex(0x64537a);
inline constexpr Color Paper = Color::Hex(0xfff6e0);
inline constexpr Color PaperLine = Color::Hex(0xead9b4);  // between lines on paper
inline constexpr Color Dark = Color::Hex(0x4b3f63);       // plates that hold coins, names and tabs
inline constexpr Color QuietPaper = Color::Hex(0xc9bfe0); // quiet text on them
inline constexpr Color Gold = Color::Hex(0xffd34e);       // what is chosen, and rewards
inline constexpr Color Better = Color::Hex(0x1f6a3f);
inline constexpr Color Worse = Color::Hex(0xb0261e);
inline constexpr Color Short = Color::Hex(0x780e20); // of a price that can't be paid, on grey
inline constexpr Color Good = Color::Hex(0x6fd08c);  // the filled part of a bar
inline constexpr Color Dull{0.62f, 0.6f, 0.7f};      // of what can't be used now
inline constexpr Color Sea = Color::Hex(0x93cdd6), DeepSea = Color::Hex(0x5fa6c1);
inline constexpr Color Veil = Color::Hex(0x281c38, 0.62f); // over the screen behind a window

inline constexpr float TitleSize = 40; // of letters
inline constexpr float ButtonSize = 28;
inline constexpr float TextSize = 24;
inline constexpr float SmallSize = 22;
inline constexpr float LeastSize = 20; // where small words would be cut

inline constexpr float Margin = 16;      // from the safe edge of the screen
inline constexpr float Gap = 12;         // between panels
inline constexpr float Padding = 24;     // inside a panel
inline constexpr float Thumb = 88;       // the least size of what is pressed
inline constexpr float TopRow = 88;      // the way back, the title, the coins
inline constexpr Vector2 Card{104, 132}; // what is dragged onto the field
} // namespace Look

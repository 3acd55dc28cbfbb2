/*
 * Reads a colour from text, trying the known names first and then the hex forms; whatever fits
 * neither gives none.
 */
#include "engine/math/Color.h"
#include <charconv>
#include <utility>

std::optional<Color> Color::Parse(std::string_view text)
{
    static constexpr std::pair<std::string_view, uint32_t> names[] = {
        {"black", 0x000000},     {"white", 0xffffff},  {"red", 0xff0000},    {"green", 0x008000},
        {"blue", 0x0000ff},      {"yellow", 0xffff00}, {"orange", 0xffa500}, {"purple", 0x800080},
        {"grey", 0x808080},      {"gray", 0x808080},   {"cyan", 0x00ffff},   {"magenta", 0xff00ff},
        {"lightblue", 0xadd8e6}, {"brown", 0xa52a2a},  {"lime", 0x00ff00},   {"teal", 0x008080}};
    for (auto [name, rgb] : names)
        if (name == text)
            return Hex(rgb);

    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        return std::nullopt;
    uint32_t digits = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), digits, 16);
    // from_chars stops at the first character that is no hex digit, so "#12x456" is caught by its
    // end.
    if (error != std::errc{} || end != text.data() + text.size())
        return std::nullopt;
    // "#ff000080" leaves 0xff0000 for the colour and 128 / 255, about 0.5, for the opacity.
    return text.size() == 7 ? Hex(digits) : Hex(digits >> 8, float(digits & 255) / 255);
}

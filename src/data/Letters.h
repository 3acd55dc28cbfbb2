#pragma once
#include <algorithm>
#include <string_view>

namespace Data
{
// Of a text that players read: those beyond English take several bytes each.
inline std::size_t CountLetters(std::string_view utf8)
{
    return static_cast<std::size_t>(std::ranges::count_if(utf8, [](char byte) { return (byte & 0xc0) != 0x80; }));
}
} // namespace Data

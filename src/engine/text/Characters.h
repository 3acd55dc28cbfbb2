#pragma once
#include <algorithm>
#include <string_view>

// A character is one byte or several; all but the first are inside it.
inline bool IsInsideCharacter(char byte)
{
    return (byte & 0xc0) == 0x80;
}

inline int CountCharacters(std::string_view text)
{
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return !IsInsideCharacter(byte); }));
}

// How long the first characters are in bytes.
inline std::size_t BytesOf(std::string_view text, int characters)
{
    std::size_t bytes = 0;
    while (bytes < text.size() && (IsInsideCharacter(text[bytes]) || characters-- > 0))
        bytes++;
    return bytes;
}

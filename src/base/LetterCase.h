#pragma once
#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

// For names that may be written with small letters or large ones.
inline char ToLower(char letter)
{
    return static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
}
inline std::string ToLower(std::string text)
{
    for (char& letter : text)
        letter = ToLower(letter);
    return text;
}
inline bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, [](char one, char other) { return ToLower(one) == ToLower(other); });
}

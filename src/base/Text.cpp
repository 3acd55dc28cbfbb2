#include "base/Text.h"

#include <cmath>
#include <cstdlib>

namespace
{
template <class Float>
std::string Shortest(Float value)
{
    char digits[64];
    const auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
    return {digits, end};
}
} // namespace

std::string ToText(double value)
{
    return Shortest(value);
}
std::string ToText(float value)
{
    return Shortest(value);
}

std::string FormatTexts(std::string_view pattern, std::initializer_list<std::string> arguments)
{
    std::string result;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] == '{') {
            std::size_t index = 0;
            const char* const end = pattern.data() + pattern.size();
            const auto number = std::from_chars(pattern.data() + i + 1, end, index);
            if (number.ec == std::errc() && number.ptr != end && *number.ptr == '}' && index < arguments.size()) {
                result += arguments.begin()[index];
                i = static_cast<std::size_t>(number.ptr - pattern.data());
                continue;
            }
        }
        result += pattern[i];
    }
    return result;
}

// Phones' standard library has from_chars for whole numbers only. strtof also takes blanks, "inf" and "0x1".
std::optional<float> ToDecimal(std::string_view text)
{
    if (text.empty() || text.find_first_not_of("-.0123456789eE+") != text.npos || text.starts_with('+'))
        return std::nullopt;
    const std::string copy(text);
    char* end = nullptr;
    const float number = std::strtof(copy.c_str(), &end);
    return end == copy.c_str() + copy.size() && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

bool IsUtf8(std::string_view text)
{
    static constexpr std::uint32_t Smallest[] = {0, 0x80, 0x800, 0x10000}; // that needs so many following bytes
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        if (first < 0x80)
            continue;
        const std::size_t following = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
        if (first < 0xC0 || first >= 0xF8 || i + following > text.size())
            return false;
        std::uint32_t code = first & (0x3F >> following);
        for (const std::size_t end = i + following; i < end; ++i) {
            const auto next = static_cast<unsigned char>(text[i]);
            if ((next & 0xC0) != 0x80)
                return false;
            code = (code << 6) | (next & 0x3F);
        }
        if (code < Smallest[following] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000))
            return false;
    }
    return true;
}

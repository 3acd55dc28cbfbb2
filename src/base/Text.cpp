#include "base/Text.h"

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

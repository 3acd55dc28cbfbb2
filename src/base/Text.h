#pragma once
#include <charconv>
#include <concepts>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

// Numbers look the same on every device; floats are written in the shortest form that reads back as the same value.
std::string ToText(double value);
std::string ToText(float value);
inline std::string ToText(bool value)
{
    return value ? "true" : "false";
}
inline std::string ToText(char value)
{
    return std::string(1, value);
}
template <std::integral Integer>
std::string ToText(Integer value)
{
    return std::to_string(value);
}
template <std::convertible_to<std::string_view> Text>
std::string ToText(const Text& text)
{
    return std::string(std::string_view(text));
}
template <class Value>
    requires requires(const Value& value) {
        { value.ToString() } -> std::convertible_to<std::string>;
    }
std::string ToText(const Value& value)
{
    return value.ToString();
}

std::string FormatTexts(std::string_view pattern, std::initializer_list<std::string> arguments);

// Format("{0} of {1}", 2, "three") is "2 of three". What names no argument stays as written.
template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments)
{
    return FormatTexts(pattern, {ToText(arguments)...});
}

// The number that the whole text is; none if it is anything else.
std::optional<float> ToDecimal(std::string_view text);

bool IsUtf8(std::string_view text);

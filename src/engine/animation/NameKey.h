#pragma once
#include <compare>
#include <string_view>

// A name used as a key: as quick as a number. Equal names are equal keys, and never any others.
class NameKey
{
public:
    NameKey() = default; // no name
    NameKey(std::string_view name);
    NameKey(const char* name) : NameKey(std::string_view(name)) {}

    explicit operator bool() const { return _number != 0; }
    auto operator<=>(const NameKey&) const = default;

private:
    int _number = 0;
};

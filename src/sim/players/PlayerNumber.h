/*
 * Wraps a player's number in a type of its own, comparable and sortable by value; 0, the default,
 * stands for no player.
 */
#pragma once
#include <compare>
#include <string>

namespace QvSim
{

// Real players count from 1.
struct PlayerNumber {
    int Value = 0;

    constexpr PlayerNumber() = default;
    constexpr PlayerNumber(int value) : Value(value) {}

    static const PlayerNumber None;

    constexpr auto operator<=>(const PlayerNumber&) const = default;
    std::string ToString() const { return std::to_string(Value); }
};

inline constexpr PlayerNumber PlayerNumber::None{0};

} // namespace QvSim

/*
 * Wraps a team's number in a type of its own, comparable by value, with names for none and for two
 * fixed teams.
 */
#pragma once
#include <compare>
#include <string>

namespace QvSim
{

struct TeamNumber {
    int Value = 0;

    constexpr TeamNumber() = default;
    constexpr TeamNumber(int value) : Value(value) {}

    static const TeamNumber None;
    static const TeamNumber HomeTeam;
    static const TeamNumber AwayTeam;

    constexpr auto operator<=>(const TeamNumber&) const = default;
    std::string ToString() const { return std::to_string(Value); }
};

// Defined outside the struct because its type is still incomplete within its own body.
inline constexpr TeamNumber TeamNumber::None{0};
inline constexpr TeamNumber TeamNumber::HomeTeam{1};
inline constexpr TeamNumber TeamNumber::AwayTeam{2};

} // namespace QvSim

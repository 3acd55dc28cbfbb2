#pragma once
#include "sim/stats/DynamicStatBag.h"

#include <optional>
#include <string>
#include <string_view>

class Fixed;

// A stat in the player's words: "12", or "12 (+2)".
struct StatReading {
    std::string Text;
    int Change = 0; // 1 when it is better than at first, -1 when it is worse
};

namespace StatHelper
{
std::string_view NameOf(Data::StatType stat); // beside its sign

std::string Rounded(double value); // to one digit behind the point at most
StatReading Read(double base, double combined, bool showModifier);
// None when the owner has no such number.
std::optional<StatReading> TryRead(const QvSim::DynamicStatBag& stats, Data::StatType stat, bool showModifier);
// 1 when `one` has more of it than `other`, as far as the player sees, or a shorter wait; -1 when it has less.
int Compare(const QvSim::DynamicStatBag& one, const QvSim::DynamicStatBag& other, Data::StatType stat);

// The factor of the damage that comes through, as the percentage that doesn't.
StatReading ReadResistance(Fixed base, Fixed combined, bool showModifier);
} // namespace StatHelper

#include "cards/stats/StatReading.h"

#include "base/Text.h"
#include "sim/stats/DynamicStat.h"

#include <cmath>

using Data::StatType;

namespace
{
std::string Signed(double change)
{
    return (change > 0 ? "+" : "") + StatHelper::Rounded(change);
}

bool IsBetterWhenLower(StatType stat)
{
    return stat == StatType::Cooldown || stat == StatType::GlobalCooldown;
}

struct StatValues {
    double Base, Combined;
};
std::optional<StatValues> FindValues(const QvSim::DynamicStatBag& stats, StatType type)
{
    if (const auto* whole = stats.TryGetStat<QvSim::RoundedIntDynamicStat>(type))
        return StatValues(whole->BaseValue(), whole->CombinedValue());
    if (const auto* fixed = stats.TryGetStat<QvSim::FixDynamicStat>(type))
        return StatValues(fixed->BaseValue().ToDouble(), fixed->CombinedValue().ToDouble());
    return {};
}
} // namespace

std::string_view StatHelper::NameOf(StatType stat)
{
    switch (stat) {
    case StatType::MaxHealth:
        return "Health";
    case StatType::MoveSpeed:
        return "Speed";
    case StatType::AttackRange:
        return "Range";
    case StatType::MagicFind:
        return "Magic Find";
    default:
        return Data::EnumNameStatType(stat);
    }
}

std::string StatHelper::Rounded(double value)
{
    const double tenths = std::round(value * 10);
    return ToText(tenths == 0 ? 0 : tenths / 10);
}

StatReading StatHelper::Read(double base, double combined, bool showModifier)
{
    const double change = combined - base;
    std::string text = Rounded(combined);
    if (showModifier && change != 0)
        text += " (" + Signed(change) + ")";
    return {std::move(text), (change > 0) - (change < 0)};
}

std::optional<StatReading> StatHelper::TryRead(const QvSim::DynamicStatBag& stats, StatType type, bool showModifier)
{
    const auto values = FindValues(stats, type);
    if (!values)
        return {};
    StatReading reading = Read(values->Base, values->Combined, showModifier);
    if (IsBetterWhenLower(type))
        reading.Change = -reading.Change;
    return reading;
}

int StatHelper::Compare(const QvSim::DynamicStatBag& one, const QvSim::DynamicStatBag& other, StatType stat)
{
    const auto values = FindValues(one, stat), others = FindValues(other, stat);
    if (!values || !others || Rounded(values->Combined) == Rounded(others->Combined))
        return 0;
    return (values->Combined > others->Combined) == IsBetterWhenLower(stat) ? -1 : 1;
}

StatReading StatHelper::ReadResistance(Fixed base, Fixed combined, bool showModifier)
{
    const auto percent = [](Fixed factor) { return std::round(100 - factor.ToDouble() * 100); };
    std::string text = Rounded(percent(combined)) + "%";
    if (base == combined)
        return {std::move(text), combined > 1 ? -1 : 0};
    if (showModifier)
        text += " (" + Signed(percent(combined) - percent(base)) + "%)";
    return {std::move(text), combined < base ? 1 : -1};
}

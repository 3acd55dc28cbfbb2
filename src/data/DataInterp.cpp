/*
 * Works out a value for a level by linear interpolation. Each public function turns its own kind
 * of schema list into plain pairs of level and value with `ReadPoints`, then hands them to the
 * shared `Interpolate`. That picks the neighbouring points and blends them through `Mix`, which
 * has one form for whole numbers and one for types with their own `Lerp`.
 */
#include "data/DataInterp.h"

#include "data/Record.h"

namespace Data::DataInterp
{
namespace
{
template <class Value>
using Points = std::vector<std::pair<int, Value>>; // a value at a level, in ascending level order

// Keeps the list's order and doesn't sort; `Interpolate` relies on the points ascending. An absent
// list gives no points.
template <class Value, class List, class Read>
Points<Value> ReadPoints(const List* list, Read read)
{
    Points<Value> points;
    for (const auto* point : Each(list))
        points.push_back(read(*point));
    return points;
}

int Mix(int a, int b, Fixed t)
{
    // Blends in Fixed and only then cuts to a whole number: halfway between 10 and 15 is 12, in
    // either direction. Plain ints choose this overload over the template below.
    return Lerp(Fixed(a), Fixed(b), t).ToInt();
}
template <class Value>
Value Mix(const Value& a, const Value& b, Fixed t)
{
    return Lerp(a, b, t);
}

template <class Value>
Value Interpolate(int level, const Value& constant, const Points<Value>& points)
{
    if (points.empty())
        return constant;
    // The first point at or above the level. If two points share a level, an exact hit takes the
    // earlier one, while levels beyond them start from the later one.
    const auto upper = std::ranges::find_if(points, [level](const auto& point) { return point.first >= level; });
    if (upper == points.end())
        return points.back().second;
    // Testing for the first point also guards the step back to `upper - 1` below.
    if (upper == points.begin() || upper->first == level)
        return upper->second;
    const auto lower = upper - 1;
    // Here the lower level is below `level` and the upper one above it, so the divisor is
    // positive. With points (1, 10) and (5, 30), level 2 gives the ratio 1/4 and the value 15.
    return Mix(lower->second, upper->second, Fixed::Ratio(level - lower->first, upper->first - lower->first));
}
} // namespace

int LinearInt(int level, int constant, const flatbuffers::Vector<const ScaledIntValue*>* points)
{
    return Interpolate(level, constant,
                       ReadPoints<int>(points, [](const auto& p) { return std::pair(p.Level(), p.Value()); }));
}

Fixed LinearFix(int level, float constant, const flatbuffers::Vector<const ScaledFloatValue*>* points)
{
    return Interpolate(level, Fixed(constant),
                       ReadPoints<Fixed>(points, [](const auto& p) { return std::pair(p.Level(), Fixed(p.Value())); }));
}

Fixed LinearFix(int effectLevel, float constant, const flatbuffers::Vector<const ScaledEffectValueFloat*>* points)
{
    return Interpolate(effectLevel, Fixed(constant), ReadPoints<Fixed>(points, [](const auto& p) {
                           return std::pair(p.ELevel(), Fixed(p.Value()));
                       }));
}

QvSim::Damage LinearDamage(int level, const DamageData* constant,
                           const flatbuffers::Vector<flatbuffers::Offset<ScaledDamageValue>>* points)
{
    // An absent `constant` turns into zero damage in the constructor. Between points, the change
    // of each kind is cut to a whole number by the `Lerp` for `Damage`.
    return Interpolate(level, QvSim::Damage(constant), ReadPoints<QvSim::Damage>(points, [](const auto& p) {
                           return std::pair(p.Level(), QvSim::Damage(p.Damage()));
                       }));
}

QvSim::DamageMultiplier LinearResistance(int level,
                                         const flatbuffers::Vector<flatbuffers::Offset<ScaledResistanceValue>>* points)
{
    return Interpolate(level, QvSim::DamageMultiplier(), ReadPoints<QvSim::DamageMultiplier>(points, [](const auto& p) {
                           return std::pair(p.Level(), QvSim::DamageMultiplier(p.Value()));
                       }));
}

int LinearAbilityELevel(int abilityLevel, int constant,
                        const flatbuffers::Vector<const ScaledAbilityEffectLevel*>* points)
{
    // The ability level is the axis and the effect level the value. In between, fractions are cut:
    // from (1, 1) to (5, 3), level 4 gives 2.5 and so 2.
    return Interpolate(abilityLevel, constant,
                       ReadPoints<int>(points, [](const auto& p) { return std::pair(p.ALevel(), p.ELevel()); }));
}
} // namespace Data::DataInterp

#include "data/DataInterp.h"

#include "data/Record.h"

namespace Data::DataInterp
{
namespace
{
// `levelOf` and `valueOf` read a point; `mix(a, b, t)` goes from one value to the next.
template <class Value, class Points, class LevelOf, class ValueOf, class Mix>
Value Interpolate(int level, const Value& constant, const Points* points, LevelOf levelOf, ValueOf valueOf, Mix mix)
{
    const int count = Len(points);
    if (count == 0)
        return constant;
    if (count == 1 || levelOf(At(points, 0)) >= level)
        return valueOf(At(points, 0));
    if (levelOf(At(points, count - 1)) <= level)
        return valueOf(At(points, count - 1));

    int upper = 1;
    while (levelOf(At(points, upper)) < level)
        ++upper;
    const auto from = At(points, upper - 1);
    const auto to = At(points, upper);
    if (levelOf(to) == level)
        return valueOf(to);
    const Fixed t = Fixed::Ratio(level - levelOf(from), levelOf(to) - levelOf(from));
    return mix(valueOf(from), valueOf(to), t);
}

int MixInt(int a, int b, Fixed t)
{
    return Lerp(Fixed(a), Fixed(b), t).ToInt();
}

constexpr auto MixFixed = [](Fixed a, Fixed b, Fixed t) { return Lerp(a, b, t); };
constexpr auto LevelOf = [](const auto* point) { return point->Level(); };
constexpr auto EffectLevelOf = [](const auto* point) { return point->ELevel(); };
} // namespace

int LinearInt(int level, int constant, const flatbuffers::Vector<const ScaledIntValue*>* points)
{
    return Interpolate(level, constant, points, LevelOf, [](const auto* point) { return point->Value(); }, MixInt);
}

Fixed LinearFix(int level, float constant, const flatbuffers::Vector<const ScaledFloatValue*>* points)
{
    return Interpolate(
        level, Fixed(constant), points, LevelOf, [](const auto* point) { return Fixed(point->Value()); }, MixFixed);
}

Fixed LinearFix(int effectLevel, float constant, const flatbuffers::Vector<const ScaledEffectValueFloat*>* points)
{
    return Interpolate(
        effectLevel, Fixed(constant), points, EffectLevelOf, [](const auto* point) { return Fixed(point->Value()); },
        MixFixed);
}

QvSim::Damage LinearDamage(int level, const DamageData* constant,
                           const flatbuffers::Vector<flatbuffers::Offset<ScaledDamageValue>>* points)
{
    return Interpolate(
        level, QvSim::Damage(constant), points, LevelOf,
        [](const auto* point) { return QvSim::Damage(point->Damage()); },
        [](const auto& a, const auto& b, Fixed t) { return QvSim::Lerp(a, b, t); });
}

QvSim::DamageMultiplier LinearResistance(int level,
                                         const flatbuffers::Vector<flatbuffers::Offset<ScaledResistanceValue>>* points)
{
    return Interpolate(
        level, QvSim::DamageMultiplier(), points, LevelOf,
        [](const auto* point) { return QvSim::DamageMultiplier(point->Value()); },
        [](const auto& a, const auto& b, Fixed t) { return QvSim::Lerp(a, b, t); });
}

int LinearAbilityELevel(int abilityLevel, int constant,
                        const flatbuffers::Vector<const ScaledAbilityEffectLevel*>* points)
{
    return Interpolate(
        abilityLevel, constant, points, [](const auto* point) { return point->ALevel(); },
        [](const auto* point) { return point->ELevel(); }, MixInt);
}
} // namespace Data::DataInterp

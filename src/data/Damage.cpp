/*
 * Computes damage kind by kind for six parallel fields, in whole numbers for amounts and in Fixed
 * for factors. Nearly all the arithmetic runs through `ForEachKind`, which hands matching fields
 * of its operands to a small lambda and builds the result from the answers. Resistances start as
 * percentages in a `Damage`, become factors, and are then applied within limits. The operators
 * differ in how they get back to whole numbers, some cutting and some rounding, so they can't be
 * swapped freely.
 */
#include "data/Damage.h"

#include "schema/design_generated.h"

#include <algorithm>

namespace QvSim
{
namespace
{
// `Value` has to be named by the caller, since it can't be deduced. With two sources, `member`
// gets the same kind from both, such as a.Fire and b.Fire.
template <class Value, class Member, class... Sources>
Value ForEachKind(Member member, const Sources&... sources)
{
    // The answers go by position into the constructor with six parameters, so this order must
    // match the one there.
    return {member(sources.Physical...), member(sources.Fire...),    member(sources.Cold...),
            member(sources.Electric...), member(sources.Psychic...), member(sources.Healing...)};
}

int Rounded(Fixed value)
{
    return Round(value).ToInt();
}
} // namespace

// Neutral for multiplication, unlike a multiplier read from no data, whose factors are 0.
const DamageMultiplier DamageMultiplier::One{1, 1, 1, 1, 1, 1};

Damage::Damage(int physical, int fire, int cold, int electric, int psychic, int healing)
    : Physical(physical), Fire(fire), Cold(cold), Electric(electric), Psychic(psychic), Healing(healing)
{
}

Damage::Damage(const Data::DamageData* data)
{
    if (data)
        *this = {data->Physical(), data->Fire(), data->Cold(), data->Electric(), data->Psychic(), data->Healing()};
}

DamageMultiplier Damage::ConvertResistanceToDamageMultiplier() const
{
    // The result isn't limited here: 100 percent gives 0, 120 gives -0.2, and -50 gives 1.5.
    // `ApplyResistances` does the clamping.
    return ForEachKind<DamageMultiplier>([](int percent) { return Fixed::Ratio(100 - percent, 100); }, *this);
}

void Damage::ApplyResistances(const DamageMultiplier& resistances)
{
    const Fixed least = Fixed::Ratio(1, 4);
    const Fixed most = Fixed::Ratio(7, 4);
    *this = ForEachKind<Damage>(
        [&](int amount, Fixed factor) {
            // An amount of 8 with factor 2 is held to 7/4 and gives 14; with factor 0 it still
            // gives 2. Amounts of 0 or less become 0, so that the lower bound of 1 can't create
            // damage of a kind that wasn't there. Healing is scaled as well.
            return amount <= 0 ? 0 : std::max(1, Rounded(Fixed(amount) * Clamp(factor, least, most)));
        },
        *this, resistances);
}

void Damage::ApplyDefense(int defense)
{
    // Amounts of 1 or less are passed over, or the bound would lift a 0 to 1. With defense 4, 10
    // becomes 6; with defense 12 it becomes 1. A negative defense adds to the amount.
    for (std::int32_t* amount : {&Physical, &Fire, &Cold, &Electric, &Psychic})
        if (*amount > 1)
            *amount = std::max(1, *amount - defense);
}

DamageMultiplier::DamageMultiplier(Fixed physical, Fixed fire, Fixed cold, Fixed electric, Fixed psychic, Fixed healing)
    : Physical(physical), Fire(fire), Cold(cold), Electric(electric), Psychic(psychic), Healing(healing)
{
}

DamageMultiplier::DamageMultiplier(const Data::DamageMultiplyData* data)
{
    if (data)
        *this = {Fixed(data->Physical()), Fixed(data->Fire()),    Fixed(data->Cold()),
                 Fixed(data->Electric()), Fixed(data->Psychic()), Fixed(data->Healing())};
}

Fixed DamageMultiplier::AbsoluteMaxValue() const
{
    // The sign is dropped before comparing, so -3 outweighs 2.
    return std::max({Abs(Physical), Abs(Fire), Abs(Cold), Abs(Electric), Abs(Psychic), Abs(Healing)});
}

Damage Lerp(const Damage& a, const Damage& b, Fixed t)
{
    // The change is cut, not the sum, so the result leans towards `a`: halfway from 10 to 15 is
    // 12, but halfway from 15 to 10 is 13. `t` isn't limited to 0 to 1 here.
    return ForEachKind<Damage>([t](int from, int to) { return from + (Fixed(to - from) * t).ToInt(); }, a, b);
}

Damage operator+(const Damage& a, const Damage& b)
{
    return ForEachKind<Damage>([](int x, int y) { return x + y; }, a, b);
}

Damage operator-(const Damage& a, const Damage& b)
{
    // Comes to the larger of 0 and x - y: 5 less 8 is 0, and a negative y adds.
    return ForEachKind<Damage>([](int x, int y) { return x - std::min(x, y); }, a, b);
}

Damage operator*(const Damage& a, Fixed factor)
{
    // 7 times 0.25 is 1.75 and gives 1 here, where the operator that takes a multiplier for each
    // kind gives 2.
    return ForEachKind<Damage>([factor](int x) { return (Fixed(x) * factor).ToInt(); }, a);
}

Damage operator+(const Damage& a, const DamageMultiplier& b)
{
    // The multiplier's fields serve as amounts to add, not as factors: 10 and 2.75 give 13.
    return ForEachKind<Damage>([](int x, Fixed y) { return x + Rounded(y); }, a, b);
}

Damage operator*(const Damage& a, const DamageMultiplier& b)
{
    return ForEachKind<Damage>([](int x, Fixed y) { return Rounded(Fixed(x) * y); }, a, b);
}

DamageMultiplier Lerp(const DamageMultiplier& a, const DamageMultiplier& b, Fixed t)
{
    return ForEachKind<DamageMultiplier>([t](Fixed x, Fixed y) { return Lerp(x, y, t); }, a, b);
}

DamageMultiplier operator+(const DamageMultiplier& a, const DamageMultiplier& b)
{
    return ForEachKind<DamageMultiplier>([](Fixed x, Fixed y) { return x + y; }, a, b);
}

DamageMultiplier operator-(const DamageMultiplier& a, const DamageMultiplier& b)
{
    return ForEachKind<DamageMultiplier>([](Fixed x, Fixed y) { return x - y; }, a, b);
}

DamageMultiplier operator*(const DamageMultiplier& a, const DamageMultiplier& b)
{
    return ForEachKind<DamageMultiplier>([](Fixed x, Fixed y) { return x * y; }, a, b);
}

DamageMultiplier operator*(const DamageMultiplier& a, Fixed factor)
{
    return ForEachKind<DamageMultiplier>([factor](Fixed x) { return x * factor; }, a);
}
} // namespace QvSim

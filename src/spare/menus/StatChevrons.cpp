/*
 * Rates a stat by comparing it with what is usual for the item's level and cost, then shows the
 * rating as arrows.
 */
#include "spare/menus/StatChevrons.h"

#include "base/Fixed.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

using Data::StatType;

namespace
{
constexpr int LastLevel = 40;
constexpr int UsualCost = 25;

struct Expected {
    Fixed AtFirst, AtLast;
    bool IsPerEnergy = true; // else it is the same at all levels: the last one's
};
Expected ExpectedOf(StatType stat)
{
    switch (stat) {
    case StatType::MaxHealth:
        return {10, 200};
    case StatType::Attack:
        return {3, 20};
    case StatType::Defense:
        return {1, 3};
    case StatType::MoveSpeed:
        return {Fixed::Ratio(1, 2), 2, false};
    case StatType::Cooldown:
        return {Fixed::Ratio(12, 10), Fixed::Ratio(12, 10), false};
    case StatType::AttackRange:
        return {3, 6, false};
    default:
        return {1, 1};
    }
}
} // namespace

int CalcChevrons(int itemLevel, int cost, StatType stat, Fixed value)
{
    const Expected usual = ExpectedOf(stat);
    Fixed expected = usual.AtLast;
    if (usual.IsPerEnergy) {
        // MaxHealth at level 20 is 10 + 190 * 20 / 40 = 105, or 4.2 for each of the usual 25
        // energy. The value is brought to the same measure, with a cost below 1 counting as 1 to
        // avoid dividing by zero.
        expected = (usual.AtFirst + (usual.AtLast - usual.AtFirst) * Fixed::Ratio(itemLevel, LastLevel)) / UsualCost;
        value = value / std::max(cost, 1);
    }
    // Each chevron stands for a quarter of what is expected: a MoveSpeed of 3 against 2 gives 1 /
    // 0.5 = 2.
    return std::clamp(((value - expected) / (expected / 4)).ToInt(), -3, 3);
}

void StatChevrons::SetupChevrons(int rating)
{
    // A rating of 2 lights the first two up arrows, -2 the first two down, and 0 none.
    for (int i = 0; i < 3; ++i) {
        UpChevrons[static_cast<std::size_t>(i)]->SetActive(i < rating);
        DownChevrons[static_cast<std::size_t>(i)]->SetActive(i < -rating);
    }
}

/*
 * Checks the rating of a stat, from -3 to 3 in these cases, against what is usual for the level
 * and price. At level 20 and price 10 a health of 4.2 * 10 = 42 is ordinary and rates 0.
 */
#include "spare/menus/StatChevrons.h"

#include "base/Fixed.h"

#include <gtest/gtest.h>

using Data::StatType;

TEST(StatChevrons, RateAStatByItsLevelAndPrice)
{
    struct Case {
        StatType Stat;
        double Value;
        int Rating;
    };
    for (const Case& c : {Case{StatType::MaxHealth, 42, 0}, // 4.2 for each energy are usual at level 20
                          {StatType::MaxHealth, 64, 2},
                          {StatType::MaxHealth, 1, -3},
                          {StatType::MoveSpeed, 2.6, 1}, // whatever the price
                          {StatType::AttackRange, 3, -2},
                          {StatType::AttackRange, 60, 3}})
        EXPECT_EQ(CalcChevrons(20, 10, c.Stat, Fixed(c.Value)), c.Rating)
            << Data::EnumNameStatType(c.Stat) << " " << c.Value;
}

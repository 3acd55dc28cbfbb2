#include "sim/components/PriorityCombiner.h"

#include <gtest/gtest.h>

using namespace QvSim;

TEST(PriorityCombiner, ShowsTheHighestWishAndOfEqualsTheOldest)
{
    PriorityCombiner<char> wishes;
    std::string told;
    wishes.OnCurrentValueChanged = [&](char value) { told += value; };
    wishes.OnAllValuesRemoved = [&] { told += '-'; };

    auto group = wishes.Add('g', 1);
    auto attack = wishes.Add('a', 10);
    auto other = wishes.Add('b', 10);
    EXPECT_EQ(told, "ga");
    group.UpdateValue('h'); // nobody sees it
    attack.UpdateValue('a');
    EXPECT_EQ(told, "gaa");
    attack.Finish();
    attack.Finish();
    EXPECT_EQ(told, "gaab");
    other.Finish();
    EXPECT_EQ(told, "gaabh");
    group.Finish();
    EXPECT_EQ(told, "gaabh-");
    EXPECT_EQ(wishes.CurrentValue(), nullptr);
    wishes.Clear();
    EXPECT_EQ(told, "gaabh--");
}

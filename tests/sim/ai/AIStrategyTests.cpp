/*
 * Builds strategy records in memory and checks how AIStrategy steps through them as time passes,
 * and how changes and overrides act on its priorities. Records give their start in minutes, while
 * Update takes seconds.
 */
#include "schema/design_generated.h"
#include "sim/ai/AIStrategy.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
Data::Record<Data::AIStrategyData> Record(float minutes, float econ)
{
    flatbuffers::FlatBufferBuilder builder;
    return Data::Finish(builder, Data::CreateAIStrategyData(builder, minutes, econ));
}
} // namespace

TEST(AIStrategy, TakesOneRecordAFrameOnceItsTimeHasCome)
{
    AIStrategy strategy({Record(0, 2), Record(0, 3), Record(1, 4)});
    EXPECT_EQ(strategy.EconPriority, 2);
    strategy.Update(30);
    EXPECT_EQ(strategy.EconPriority, 3);
    strategy.Update(29);
    EXPECT_EQ(strategy.EconPriority, 3);
    // 30 + 29 + 2 = 61 seconds, just past the minute at which the third record starts.
    strategy.Update(2);
    EXPECT_EQ(strategy.EconPriority, 4);
}

TEST(AIStrategy, KeepsChangesOnlyUnderItsLastRecord)
{
    AIStrategy strategy({Record(0, 2), Record(1, 4)});
    const auto change = Record(0, 0.5);
    strategy.ModifyStrat(*change);
    EXPECT_EQ(strategy.EconPriority, Fixed(2.5));
    EXPECT_EQ(strategy.AttackPriority, 2) << "what a change doesn't name counts as 1";
    // A later record still waits, so the change lasts no longer than this update: 2.5 falls back
    // to 2.
    strategy.Update(1);
    EXPECT_EQ(strategy.EconPriority, 2);
    strategy.Update(60);
    strategy.ModifyStrat(*change);
    strategy.ModifyStrat(*change);
    // Now the last record holds, and both changes outlast the update: 4 + 0.5 + 0.5 = 5.
    strategy.Update(1);
    EXPECT_EQ(strategy.EconPriority, 5);
    strategy.ApplyOverrideStrat(*change);
    strategy.Update(1);
    EXPECT_EQ(strategy.EconPriority, Fixed(0.5));
    std::vector<std::string> lines;
    strategy.PopulateStatusStrings(lines);
    EXPECT_EQ(lines[1], "EconPriority: 0.50");
}

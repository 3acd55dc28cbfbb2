/*
 * Fills a queue that groups player commands into command ticks, here 4 ticks apart, and checks
 * when a command tick may run and which ones can be looked up.
 */
#include "spare/sim/ScheduledSimCommandQueue.h"

#include <gtest/gtest.h>

using namespace QvSim;

TEST(ScheduledCommands, ATickWaitsUntilEveryPlayerHasBeenHeard)
{
    ScheduledSimCommandQueue queue(4, 2);
    queue.CurrentTick = 12;
    EXPECT_TRUE(queue.IsCommandTickReadyToExecute()) << "nobody can have been heard so early";
    queue.CurrentTick = 16;
    EXPECT_EQ(queue.NextSchedulableTick(), 24);
    EXPECT_FALSE(queue.IsCommandTickReadyToExecute());
    // Tick 18 is rounded down to command tick 16, where the command is found below.
    queue.AddScheduledCommands(1, {SimCommand_BuildWorker{}}, 18);
    EXPECT_FALSE(queue.IsCommandTickReadyToExecute());
    // An empty list counts as having been heard.
    queue.AddScheduledCommands(2, {}, 16);
    EXPECT_TRUE(queue.IsCommandTickReadyToExecute());
    EXPECT_EQ(queue.TryGetCommandTick(16)->PlayerCommands(1).size(), 1u);
    queue.CurrentTick = 18;
    EXPECT_THROW(queue.IsCommandTickReadyToExecute(), std::logic_error);
    EXPECT_THROW(queue.AddScheduledCommands(3, {}, 16), std::out_of_range);
}

TEST(ScheduledCommands, TheWindowFollowsTheLatestTick)
{
    ScheduledSimCommandQueue queue(4, 1);
    EXPECT_EQ(queue.TryGetCommandTick(130), nullptr);
    // With 128 as the latest, the window reaches back to 4, which makes 32 command ticks; 0 lies
    // outside it.
    EXPECT_EQ(queue.TryGetCommandTick(128)->Tick, 128);
    EXPECT_EQ(queue.TryGetCommandTick(4)->Tick, 4);
    EXPECT_THROW(queue.TryGetCommandTick(0), std::out_of_range);
    EXPECT_THROW(queue.TryGetCommandTick(std::int64_t{1} << 40), std::out_of_range);
}

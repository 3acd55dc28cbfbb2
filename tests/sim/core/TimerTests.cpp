/*
 * Checks what timers do with the time left over when a step passes their end, and that a timed
 * operation runs its callback once for each start.
 */
#include "sim/world/Timers.h"

#include <gtest/gtest.h>

using namespace QvSim;

TEST(Timers, ASingleTimerStaysElapsedAtZero)
{
    SingleTimer timer(1);
    const Fixed step(0.375);
    EXPECT_FALSE(timer.Tick(step));
    EXPECT_FALSE(timer.Tick(step));
    // With 0.25 left, a step of 0.375 goes past the end; the excess is dropped.
    EXPECT_TRUE(timer.Tick(step));
    EXPECT_EQ(timer.SecondsRemaining, 0);
    EXPECT_TRUE(timer.Tick(step));
    EXPECT_TRUE(SingleTimer(0).Tick(0));
}

TEST(Timers, ARepeatingTimerCatchesUpATickAtATime)
{
    RepeatingTimer timer(1);
    // Two periods fit into 2.5, but a call reports one: -1.5 + 1 leaves -0.5. The next tick goes
    // to -0.75 and on to 0.25.
    EXPECT_TRUE(timer.Tick(Fixed(2.5)));
    EXPECT_TRUE(timer.Tick(Fixed(0.25)));
    EXPECT_FALSE(timer.Tick(Fixed(0.125)));
    EXPECT_EQ(timer.SecondsRemaining, Fixed(0.125));
}

TEST(Timers, AnOperationActsOnceForEachStart)
{
    TimedOperation operation;
    int times = 0;
    operation.Update(1);
    EXPECT_FALSE(operation.IsComplete);
    for (int start = 1; start <= 2; ++start) {
        operation.Start(Fixed(0.75), [&] { ++times; });
        for (int i = 0; i < 2; ++i)
            operation.Update(Fixed(0.25));
        EXPECT_FALSE(operation.IsComplete);
        // The first of these completes the 0.75 seconds; the other two must not act again.
        for (int i = 0; i < 3; ++i)
            operation.Update(Fixed(0.25));
        EXPECT_TRUE(operation.IsComplete);
        EXPECT_EQ(times, start);
    }
}

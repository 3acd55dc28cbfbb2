/*
 * Checks the fill factor of a countdown timer and the step from tile coordinates to map positions.
 */
#include "spare/data/CustomMapDataParser.h"
#include "spare/data/PresProgressTimer.h"

#include <gtest/gtest.h>

TEST(PresProgressTimer, FillsABarWhileItCountsDown)
{
    PresProgressTimer timer;
    EXPECT_EQ(timer.CompletionFactor(), 1);
    timer.Configure(Fixed(4));
    timer.Restart();
    EXPECT_EQ(timer.CompletionFactor(), 0);
    timer.Update(1);
    EXPECT_EQ(timer.CompletionFactor(), 0.25f);
    // Continue sets the time that is left: 1 of 4 seconds remains, so the bar is at 0.75.
    timer.Continue(Fixed(1));
    EXPECT_EQ(timer.CompletionFactor(), 0.75f);
    // Running 4 seconds past the end still gives a factor of 1.
    timer.Update(5);
    EXPECT_TRUE(timer.IsDone);
    EXPECT_EQ(timer.CompletionFactor(), 1);
}

TEST(CustomMapDataParser, PutsPointsInTheMiddleOfTheirTiles)
{
    EXPECT_EQ(Data::CustomMapDataParser::TransformTileCenterToMapPos(3, 4, 1), (FixedVector2{Fixed(3.5), Fixed(4.5)}));
}

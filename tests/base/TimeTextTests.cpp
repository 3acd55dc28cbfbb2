#include "base/Clock.h"
#include "base/Ease.h"
#include "base/TimeText.h"

#include <gtest/gtest.h>

using namespace std::chrono;

TEST(TimeText, ShowsTheTwoUnitsThatMatter)
{
    for (const auto& [time, expected] :
         std::initializer_list<std::pair<seconds, const char*>>{{days(3) + hours(5) + minutes(10), "3d:05h"},
                                                                {days(1), "1d:00h"},
                                                                {hours(1), "1h:00m"},
                                                                {minutes(59) + seconds(59), "59m:59s"},
                                                                {minutes(4) + seconds(7), "4m:07s"},
                                                                {seconds(0), "0m:00s"}})
        EXPECT_EQ(FormatTimeRemainingCompact(time), expected);
    EXPECT_EQ(FormatTimeUntil(hours(2) + minutes(5) + seconds(9)), "2:05:09");
    EXPECT_EQ(FormatTimeUntil(days(1) + hours(2)), "2:00:00");
    EXPECT_EQ(FormatAsDate(sys_days(year(2026) / 2 / 28) + hours(15) + minutes(5)),
              "Saturday, February 28, 2026 3:05 PM");
    EXPECT_EQ(FormatAsDate(Clock(Clock::Run::Stepped).UtcNow()), "Tuesday, January 1, 2030 12:00 AM");
}

TEST(Ease, BeginsAndEndsWhereItShould)
{
    for (const EaseModulator ease : {EaseLinear, EaseOutSine, EaseInOutSine}) {
        EXPECT_EQ(ease(0), 0);
        EXPECT_NEAR(ease(1), 1, 1e-6);
    }
    EXPECT_NEAR(EaseInOutSine(0.5f), 0.5, 1e-6);
    EXPECT_EQ(FixedTimeEaseDurationModulator(2)(0.5f, 100), 0.25f);
    EXPECT_EQ(MoveSpeedEaseDurationModulator()(1, 20), 0.5f);
    EXPECT_EQ(MoveSpeedEaseDurationModulator()(0, 0), 1);
}

TEST(Clock, AStoppedWorldStillHasRealTime)
{
    Clock clock(Clock::Run::Stepped);
    clock.StartFrame(0.5);
    clock.NoteSceneLoaded();
    clock.TimeScale = 0.5f;
    clock.StartFrame(1);
    clock.Advance(0.25);
    EXPECT_EQ(clock.FrameTime(), 0.5f);
    EXPECT_EQ(clock.UnscaledFrameTime(), 1);
    EXPECT_EQ(clock.Time(), 1);
    EXPECT_EQ(clock.SceneTime(), 0.5);
    EXPECT_EQ(clock.RealTime(), 1.75);
}

#include "reactive/FrameWaits.h"

#include <gtest/gtest.h>

namespace
{
using Lines = std::vector<std::string>;

struct FrameWaitsTest : testing::Test {
    void StepFrame(double seconds = 0.25)
    {
        TheClock.StartFrame(seconds);
        Frames.BeginFrame();
        Frames.ResumeFrameStart();
        Heard.push_back("update");
        Frames.ResumeOthers();
    }
    void Hear(const Task<>& task, const std::string& text)
    {
        task.OnEnd([this, text, task] {
            constexpr const char* Marks[] = {"", "", "!", "?"}; // running, completed, cancelled, failed
            Heard.push_back(text + Marks[static_cast<int>(task.Status())]);
        });
    }
    Lines Take() { return std::exchange(Heard, {}); }

    Lines Heard;
    Clock TheClock{Clock::Run::Stepped};
    FrameWaits Frames{TheClock};
};
} // namespace

TEST_F(FrameWaitsTest, NothingEndsInItsFirstFrameAndTheLongestDueGoFirst)
{
    Hear(Frames.Delay(200), "200");
    Hear(Frames.Delay(100), "100");
    Hear(Frames.NextFrame(), "next");
    Hear(Frames.Delay(100), "100 too");
    Hear(Frames.Delay(300), "300");
    Hear(Frames.NextFrameStart(), "start");
    Frames.ResumeFrameStart();
    Frames.ResumeOthers();
    EXPECT_EQ(Take(), Lines());
    StepFrame();
    EXPECT_EQ(Take(), (Lines{"start", "update", "next", "100", "100 too", "200"}));
    StepFrame();
    EXPECT_EQ(Take(), (Lines{"update", "300"}));
}

TEST_F(FrameWaitsTest, ClocksDifferWhileTheGameStands)
{
    TheClock.TimeScale = 0;
    Hear(Frames.Delay(100, DelayClock::Game), "game");
    Hear(Frames.Delay(100, DelayClock::Unscaled), "unscaled");
    Hear(Frames.Delay(100, DelayClock::Real), "real");
    StepFrame();
    EXPECT_EQ(Take(), (Lines{"update", "unscaled", "real"}));
}

TEST_F(FrameWaitsTest, ConditionsAreAskedAtOnceThenOnceAFrameUntilCancelled)
{
    int asked = 0;
    const auto third = [&asked] { return ++asked == 3; };
    EXPECT_TRUE(Frames.Until([] { return true; }).HasEnded());
    Hear(Frames.Until(third), "third");
    EXPECT_EQ(asked, 1);
    StepFrame();
    StepFrame();
    EXPECT_EQ(Take(), (Lines{"update", "update", "third"}));

    CancelSource cancel;
    Hear(Frames.NextFrame(), "first");
    Frames.NextFrame().OnEnd([&cancel] { cancel.Cancel(); });
    Hear(Frames.Until([&asked] { return ++asked == 0; }, cancel.Token()), "until");
    Hear(Frames.Delay(0, DelayClock::Game, cancel.Token()), "delay");
    StepFrame();
    EXPECT_EQ(Take(), (Lines{"update", "first", "until!", "delay!"}));
    EXPECT_EQ(asked, 4);
    Hear(Frames.NextFrame(cancel.Token()), "late");
    EXPECT_EQ(Take(), (Lines{"late!"}));
}

TEST_F(FrameWaitsTest, AConditionThatThrowsFailsItsOwnWaitOnly)
{
    int asked = 0;
    Hear(Frames.Until([&asked] { return ++asked > 1 ? throw std::runtime_error("broken") : false; }), "broken");
    Hear(Frames.Until([&asked] { return asked > 1; }), "other");
    Hear(Frames.NextFrame(), "next");
    StepFrame();
    EXPECT_EQ(Take(), (Lines{"update", "next", "broken?", "other"}));
}

TEST_F(FrameWaitsTest, ALimitCancelsInRealTimeOrWithItsOwner)
{
    TheClock.TimeScale = 0;
    const CancelSource owner;
    const CancelSource limit = Frames.CancelAfter(300), linked = Frames.CancelAfter(300, owner.Token());
    Frames.CancelAfter(300); // nobody keeps it
    StepFrame();
    EXPECT_FALSE(limit.IsCancelled());
    owner.Cancel();
    EXPECT_TRUE(linked.IsCancelled());
    StepFrame();
    EXPECT_TRUE(limit.IsCancelled());
}

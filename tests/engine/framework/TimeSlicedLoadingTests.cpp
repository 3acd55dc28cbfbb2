/*
 * Checks that time-sliced loading spreads the filling of pools over frames, reports its progress
 * and can be cancelled between slices. SlowPool makes work cost time on the stepped clock that the
 * loaders, the runner and the frame waits share, so the length of a slice can be worked out
 * exactly. StepFrame then lets a waiting run go on.
 */
#include "base/Clock.h"
#include "base/Log.h"
#include "engine/container/Container.h"
#include "engine/framework/MemoryPoolTimeSlicedLoader.h"
#include "engine/framework/TimeSlicedLoadRunner.h"
#include "reactive/FrameWaits.h"

#include <gtest/gtest.h>

namespace
{
// Each item takes 10 ms.
struct SlowPool final : IMemoryPool {
    explicit SlowPool(Clock& clock) : TheClock(clock) {}
    int TotalCount() const override { return Count; }
    void ExpandBy(int count) override
    {
        Count += count;
        // The clock is stepped, so without this, making items would use up none of a slice's time.
        TheClock.Advance(0.01 * count);
    }
    Clock& TheClock;
    int Count = 0;
};

struct TimeSlicedLoadingTest : testing::Test {
    void StepFrame()
    {
        TheClock.StartFrame(0.0625);
        Frames.BeginFrame();
        Frames.ResumeFrameStart();
    }
    Clock TheClock{Clock::Run::Stepped};
    FrameWaits Frames{TheClock};
    SlowPool First{TheClock}, Second{TheClock};
};
} // namespace

TEST_F(TimeSlicedLoadingTest, FillsPoolsInSlicesOneFrameApart)
{
    MemoryPoolTimeSlicedLoader slugs("slugs", std::vector<std::string>{"rigs"}, First, 20, TheClock);
    MemoryPoolTimeSlicedLoader nothing("nothing", {}, Second, 0, TheClock);
    TimeSlicedLoadRunner runner(1 / 30.0f, {&slugs, &nothing}, TheClock, Frames);
    std::vector<float> told;
    slugs.LoadingInformation().PercentLoaded.Subscribe([&](std::optional<float> part) { told.push_back(*part); });

    const auto start = Log::Position();
    const Task<> run = runner.Run();
    // After three items 0.03 s is still below 1/30 s, so a fourth is made: 4 items a slice, 5
    // slices for 20. The fifth is followed by a wait too, hence one more frame before the run is
    // complete.
    for (int slice = 1; slice <= 5; ++slice) {
        EXPECT_EQ(First.Count, 4 * slice);
        EXPECT_FALSE(run.HasEnded());
        StepFrame();
    }
    EXPECT_EQ(run.Status(), TaskStatus::Completed);
    EXPECT_EQ(told, (std::vector<float>{0, 0.2f, 0.4f, 0.6f, 0.8f, 1}));

    const std::vector<Log::Line> lines = Log::Since(start);
    ASSERT_EQ(lines.size(), 5u);
    EXPECT_EQ(lines[0].Text, "0: Began loading timesliced content 'slugs'...");
    // Five slices of 0.04 s and five frames of 0.0625 s: 0.2 + 0.3125 = 0.5125.
    EXPECT_EQ(lines[1].Text, "0.5125: Finished loading timesliced content 'slugs' in 0.5125 seconds");
    EXPECT_EQ(lines[4].Text, "Loading times by category: \nrigs: 0.5125 seconds\n(Untagged): 0 seconds");
}

TEST_F(TimeSlicedLoadingTest, CancellingEndsTheRunBetweenSlices)
{
    MemoryPoolTimeSlicedLoader slugs("slugs", {}, First, 20, TheClock);
    TimeSlicedLoadRunner runner(1 / 30.0f, {&slugs}, TheClock, Frames);
    CancelSource cancel;
    const Task<> run = runner.Run(cancel.Token());
    // Run has made the first slice before it returns, and cancelling ends the wait at once,
    // without a frame.
    cancel.Cancel();
    EXPECT_EQ(run.Status(), TaskStatus::Cancelled);
    StepFrame();
    EXPECT_EQ(First.Count, 4);
}

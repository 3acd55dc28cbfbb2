/*
 * Checks how a Deferred settles the promise it hands out: the order of callbacks, chaining with
 * Then and ThenResolveWith, joining with When, and rejection by Timeout or by a cancelled story. A
 * Deferred and its promise share one state, so a const Deferred can still be settled and its
 * promise outlives it. The fixture collects lines from callbacks; results are read back through
 * AsTask or Error.
 */
#include "spare/reactive/StoryEngineTaskExtensions.h"

#include <gtest/gtest.h>

namespace
{
using Lines = std::vector<std::string>;

struct PromiseTest : testing::Test {
    Lines Heard;
    // The callback takes whatever arguments come, so the same helper fits Done with or without a
    // result, Fail with its error, and Always.
    auto Hear(std::string text)
    {
        return [this, text](auto...) { Heard.push_back(text); };
    }
    Lines Take() { return std::exchange(Heard, {}); }
};

// The error must not be empty, since rethrow_exception needs an exception to throw.
std::string Message(std::exception_ptr error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return exception.what();
    }
}
const std::exception_ptr Broken = std::make_exception_ptr(std::runtime_error("broken"));
} // namespace

TEST_F(PromiseTest, CallbacksOfAllKindsRunInOneOrder)
{
    const Deferred<int> deferred;
    const Promise<int> promise = deferred.Promise();
    promise.Done([this](int result) { Heard.push_back("a" + std::to_string(result)); });
    promise.Always(Hear("b")).Fail(Hear("c")).Done(Hear("d"));
    deferred.Resolve(7);
    EXPECT_EQ(Take(), (Lines{"a7", "b", "d"}));
    EXPECT_THROW(deferred.Reject(Broken), std::logic_error);
    EXPECT_TRUE(promise.IsResolved());
    // The promise is settled by now, so the Done callback runs at once and the Fail callback does
    // not run.
    promise.Fail(Hear("never")).Done(Hear("at once"));
    EXPECT_EQ(Take(), (Lines{"at once"}));
}

TEST_F(PromiseTest, WhenWaitsForAll)
{
    const Deferred<> first, second;
    const auto both = When({first.Promise(), second.Promise()});
    // A rejection does not cut the wait short: the joined promise stays pending until the second
    // one settles, then carries the first one's error.
    first.Reject(Broken);
    EXPECT_TRUE(both.IsPending());
    second.Resolve();
    EXPECT_TRUE(both.IsRejected());
    EXPECT_EQ(Message(both.Error()), "broken");
    EXPECT_TRUE(When({}).IsResolved());

    const Deferred<> third;
    const auto one = When({third.Promise()});
    // Disposing of a pending Deferred resolves it, and a second Dispose changes nothing.
    third.Dispose();
    third.Dispose();
    EXPECT_TRUE(one.AsTask().Value().at(0).IsResolved());

    const Deferred<int> number;
    const auto numbers = When<int>({number.Promise()});
    number.Resolve(4);
    EXPECT_EQ(numbers.AsTask().Value().at(0).AsTask().Value(), 4);
}

TEST_F(PromiseTest, APromiseCanFollowAnother)
{
    const Deferred<> first, refused;
    const Deferred<int> second;
    const Promise<int> both = first.Promise().Then(second.Promise());
    const Promise<int> neither = refused.Promise().Then(second.Promise());
    // The followed promise has its 5 already, yet both still waits for first, and neither ends
    // with the refusal instead of the 5.
    second.Resolve(5);
    EXPECT_TRUE(both.IsPending());
    first.Resolve();
    refused.Reject(Broken);
    EXPECT_EQ(both.AsTask().Value(), 5);
    EXPECT_EQ(Message(neither.Error()), "broken");
}

TEST_F(PromiseTest, ARejectionNeedsNoReason)
{
    const Deferred<> deferred;
    const Promise<int> next = deferred.Promise().ThenResolveWith([] { return 1; });
    deferred.Promise().Fail([this](std::exception_ptr error) { Heard.push_back(error ? "a reason" : "none"); });
    // With an empty reason the error pointer cannot tell that the promise is rejected, and the
    // rejection must still pass on to next.
    deferred.Reject({});
    EXPECT_EQ(Take(), (Lines{"none"}));
    EXPECT_TRUE(next.IsRejected());
    next.AsTask().Forget();
}

TEST_F(PromiseTest, StepsFollowOneAnother)
{
    const auto half = [](int number) {
        Deferred<double> result;
        result.Resolve(number / 2.0);
        return result.Promise();
    };
    // An error handler that returns a value or a resolved promise turns the rejection into
    // success: saved gets -1 and filtered 9, while failed, without a handler, keeps the error.
    const auto recovered = [](std::exception_ptr) { return Promise<double>(CompletedTask(-1.0)); };
    const Deferred<int> good, bad;
    const Promise<double> first = good.Promise().Then(half);
    const Promise<double> failed = bad.Promise().Then(half);
    const Promise<double> saved = bad.Promise().Then(half, recovered);
    const Promise<std::string> text = good.Promise().ThenResolveWith([](int number) { return std::to_string(number); });
    const Promise<int> filtered =
        bad.Promise().ThenResolveWith([](int n) { return n; }, [](std::exception_ptr) { return 9; });
    good.Resolve(5);
    bad.Reject(Broken);
    EXPECT_EQ(first.AsTask().Value(), 2.5);
    EXPECT_EQ(Message(failed.Error()), "broken");
    EXPECT_EQ(saved.AsTask().Value(), -1);
    EXPECT_EQ(text.AsTask().Value(), "5");
    EXPECT_EQ(filtered.AsTask().Value(), 9);
}

TEST_F(PromiseTest, TimeoutRejectsWhatIsStillPending)
{
    Clock clock(Clock::Run::Stepped);
    FrameWaits frames(clock);
    const Deferred<> slow, fast, now;
    Timeout(slow, 0.5f, frames).Forget();
    Timeout(fast, 0.5f, frames).Forget();
    Timeout(now, 0, frames).Forget();
    EXPECT_EQ(Message(now.Promise().Error()), "timed out");
    fast.Resolve();
    // Two frames of 0.25 make up the timeout of 0.5: slow is still pending at 0 and at 0.25, and
    // is rejected once 0.5 is reached.
    for (int frame = 0; frame < 2; ++frame) {
        EXPECT_TRUE(slow.Promise().IsPending());
        clock.StartFrame(0.25);
        frames.BeginFrame();
        frames.ResumeOthers();
    }
    EXPECT_TRUE(slow.Promise().IsRejected());
    EXPECT_TRUE(fast.Promise().IsResolved());
}

TEST_F(PromiseTest, AStoryThatIsCancelledIsRejected)
{
    TaskSource<> story;
    ConvertToAppTask(story.Task()).Done(Hear("told")).Fail(Hear("stopped"));
    story.TryCancel();
    EXPECT_EQ(Take(), (Lines{"stopped"}));
}

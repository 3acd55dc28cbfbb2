/*
 * Ends tasks by hand and checks, with no loop running in between, what continuations, waits and
 * coroutines did inside that same call. Handlers made by Note write to Heard, so its order is the
 * order in which they ran. Cancel tokens and disposable groups are held to the same rules:
 * callbacks run in the order of registration, at most once, and at once when they are added too
 * late.
 */
#include "base/Log.h"
#include "reactive/Task.h"

#include <gtest/gtest.h>

namespace
{
struct TaskTest : testing::Test {
    std::vector<std::string> Heard;
    auto Note(std::string text)
    {
        return [this, text] { Heard.push_back(text); };
    }
};

Task<int> Twice(Task<int> number)
{
    co_return 2 * co_await number;
}
Task<> NoteAfter(Task<> task, std::vector<std::string>& heard, std::string text)
{
    co_await Outcome(task);
    heard.push_back(text);
}
} // namespace

TEST_F(TaskTest, EndingRunsContinuationsInOrderInsideTheCall)
{
    TaskSource source;
    source.Task().OnEnd(Note("first"));
    const Disposable gone = source.Task().OnEnd(Note("gone"));
    const Task<> waiting = NoteAfter(source.Task(), Heard, "coroutine");
    source.Task().OnEnd([this, gone] {
        // This handler was already taken off by the Dispose further down, so a second one in the
        // middle of the run finds nothing left to do.
        gone.Dispose();
        Heard.push_back("last");
    });
    // What a handler throws must not come out of TryComplete, nor keep the source from serving the
    // one added late.
    source.Task().OnEnd([] { throw std::runtime_error("handler"); });
    gone.Dispose();

    EXPECT_TRUE(source.TryComplete());
    source.Task().OnEnd(Note("late"));

    EXPECT_EQ(Heard, (std::vector<std::string>{"first", "coroutine", "last", "late"}));
    EXPECT_EQ(waiting.Status(), TaskStatus::Completed);
}

TEST_F(TaskTest, TheFirstEndDecides)
{
    const TaskSource<int> completed, cancelled, failed, forgotten;
    EXPECT_TRUE(completed.TryComplete(4));
    EXPECT_FALSE(completed.TryComplete(5));
    EXPECT_FALSE(completed.TryCancel());
    EXPECT_TRUE(cancelled.TryCancel());
    EXPECT_FALSE(cancelled.TryFail(std::runtime_error("late")));
    EXPECT_TRUE(failed.TryFail(std::runtime_error("broken")));
    EXPECT_FALSE(failed.TryComplete(4));

    // The task has ended, so the coroutine runs to its end inside the call and Value can be read
    // at once: 2 * 4 = 8.
    EXPECT_EQ(Twice(completed.Task()).Value(), 8);
    EXPECT_EQ(Twice(cancelled.Task()).Status(), TaskStatus::Cancelled);
    EXPECT_THROW(Twice(failed.Task()).Value(), std::runtime_error);
    EXPECT_EQ(Task<>().Status(), TaskStatus::Completed);
    EXPECT_EQ(Task<int>().Value(), 0);
}

TEST_F(TaskTest, AllWaitsForEveryTaskAndTellsTheFirstTrouble)
{
    TaskSource first, second, third;
    const Task<> all = All({first.Task(), second.Task(), third.Task()});
    // The third fails before the second is cancelled, and still the outcome is Cancelled: the
    // order in time does not decide.
    third.TryFail(std::runtime_error("third"));
    second.TryCancel();
    EXPECT_FALSE(all.HasEnded());
    first.TryComplete();
    EXPECT_EQ(all.Status(), TaskStatus::Cancelled);
}

TEST_F(TaskTest, ACancelledWaitLeavesTheTaskRunning)
{
    TaskSource<int> source;
    CancelSource cancel;
    const Task<int> waited = Wait(source.Task(), cancel.Token());
    // This source dies with the statement. Its token must not end the wait, which still gets the
    // 3.
    const Task<int> other = Wait(source.Task(), CancelSource().Token());
    cancel.Cancel();
    EXPECT_EQ(waited.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(source.Task().Status(), TaskStatus::Running);
    source.TryComplete(3);
    EXPECT_EQ(other.Value(), 3);
}

TEST_F(TaskTest, ATaskThatNobodyCanEndAnyMoreIsCancelled)
{
    auto source = std::make_unique<TaskSource<int>>();
    const Task<int> waiting = Twice(source->Task());
    source.reset();
    EXPECT_EQ(waiting.Status(), TaskStatus::Cancelled);
}

TEST_F(TaskTest, ForgottenTasksLogTheirFailuresOnly)
{
    const auto start = Log::Position();
    CancelledTask().Forget();
    CompletedTask(1).Forget();
    FailedTask(std::runtime_error("broken")).Forget();
    EXPECT_EQ(Log::Since(start), (std::vector<Log::Line>{{Log::Level::Exception, "broken"}}));
}

TEST_F(TaskTest, TokensRunTheirCallbacksOnceInOrder)
{
    CancelSource parent;
    CancelSource source({parent.Token(), CancelToken()});
    source.Token().OnCancel(Note("first"));
    const Disposable removed = source.Token().OnCancel(Note("removed"));
    Disposable(Note("tied")).AddTo(source.Token());
    removed.Dispose();

    parent.Cancel();
    source.Cancel();
    source.Token().OnCancel(Note("late"));

    EXPECT_EQ(Heard, (std::vector<std::string>{"first", "tied", "late"}));
    EXPECT_THROW(source.Token().ThrowIfCancelled(), Cancelled);
}

TEST_F(TaskTest, GroupsDisposeInOrderAndCanBeRefilledAfterClear)
{
    DisposableGroup group;
    Disposable(Note("a")).AddTo(group);
    // Disposing early runs b ahead of a and takes it out of the group, so neither the second
    // Dispose nor Clear runs it again.
    const Disposable early = Disposable(Note("b")).AddTo(group);
    Disposable(Note("c")).AddTo(group);
    early.Dispose();
    early.Dispose();
    group.Clear();
    Disposable(Note("d")).AddTo(group);
    group.Dispose();
    // Clear left the group open, so d waited for Dispose. A disposed group keeps nothing and runs
    // e inside AddTo.
    Disposable(Note("e")).AddTo(group);
    EXPECT_EQ(Heard, (std::vector<std::string>{"b", "a", "c", "d", "e"}));
}

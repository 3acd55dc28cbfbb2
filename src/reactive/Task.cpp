/*
 * Ends a task once and runs what waits for it inside that same call. Sources are counted, and when
 * the last one goes the task is cancelled unless it has ended before.
 */
#include "reactive/Task.h"

#include "base/Log.h"

bool TaskState::End(TaskStatus status, std::exception_ptr error)
{
    if (Status != TaskStatus::Running)
        return false;
    // Status and error are set before the continuations run, since these read them, and an End
    // called from within one returns false.
    Status = status;
    Error = std::move(error);
    Continuations.RunAll();
    return true;
}

void TaskState::ThrowUnlessCompleted() const
{
    if (Status == TaskStatus::Running)
        throw std::logic_error("This task has not ended.");
    if (Status == TaskStatus::Cancelled)
        throw Cancelled();
    if (Status == TaskStatus::Failed && !Error)
        throw std::runtime_error("The task failed without a reason.");
    if (Status == TaskStatus::Failed)
        std::rethrow_exception(Error);
}

void TaskState::RemoveSource()
{
    if (--_sources == 0)
        End(TaskStatus::Cancelled);
}

void Task<void>::Add(Disposable item) const
{
    OnEnd([item] { item.Dispose(); });
}

void Task<void>::Forget() const
{
    if (!_state)
        return;
    // A bare pointer: a counted one, stored among the state's own continuations, would keep the
    // state alive by itself.
    OnEnd([state = _state.Get()] {
        if (state->Status == TaskStatus::Failed)
            Log::Exception(state->Error);
    });
}

Task<> All(std::vector<Task<>> tasks)
{
    // Outcome does not throw, so every task has ended before the second loop throws for the first
    // bad one.
    for (const Task<>& task : tasks)
        co_await Outcome(task);
    for (const Task<>& task : tasks)
        task.ThrowUnlessCompleted();
}

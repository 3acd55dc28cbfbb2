#pragma once
#include "reactive/CancelToken.h"

#include <coroutine>
#include <exception>

enum class TaskStatus { Running, Completed, Cancelled, Failed };

template <class T = void>
class Task;
template <class T = void>
class TaskSource;
template <class T>
struct TaskPromise;

// What all handles of one task share.
class TaskState : public RefCounted
{
public:
    // False when it had ended before. Continuations run before this returns.
    bool End(TaskStatus status, std::exception_ptr error = {});
    void ThrowUnlessCompleted() const;
    // A task that nobody can end any more is cancelled: what waits for it goes on.
    void AddSource() { ++_sources; }
    void RemoveSource();

    TaskStatus Status = TaskStatus::Running;
    std::exception_ptr Error;
    ContinuationList Continuations;

private:
    int _sources = 0;
};

template <class T>
class ValueTaskState final : public TaskState
{
public:
    std::optional<T> Value;
};

// A handle to work that ends later: completed, cancelled or failed, once. Copies are handles to the same work.
// As a coroutine, a task runs at once up to the first thing that has not ended. Who ends a task runs what waits for
// it, in order, inside that call. `co_await` throws if the task was cancelled or failed.
// Never make a coroutine of a lambda that captures: its captures are gone when it goes on.
template <>
class Task<void>
{
public:
    using promise_type = TaskPromise<void>;

    Task() = default; // counts as completed
    explicit Task(Ref<TaskState> state) : _state(std::move(state)) {}

    TaskStatus Status() const { return _state ? _state->Status : TaskStatus::Completed; }
    bool HasEnded() const { return Status() != TaskStatus::Running; }
    std::exception_ptr Error() const { return _state ? _state->Error : nullptr; }
    void ThrowUnlessCompleted() const
    {
        if (_state)
            _state->ThrowUnlessCompleted();
    }

    // Runs the callback when the task ends, in whatever way; at once if it has ended.
    template <std::invocable Callback>
    Disposable OnEnd(Callback callback) const
    {
        if (!HasEnded())
            return _state->Continuations.Add(std::move(callback));
        CallGuarded(callback);
        return {};
    }
    void Add(Disposable item) const; // disposed when the task ends
    // Nobody waits for this task. A failure is logged; a cancellation is not.
    void Forget() const;

    class Awaiter : public Continuation
    {
    public:
        explicit Awaiter(Ref<TaskState> state) : _state(std::move(state)) {}
        bool await_ready() const { return !_state || _state->Status != TaskStatus::Running; }
        void await_suspend(std::coroutine_handle<> waiting)
        {
            _waiting = waiting;
            _state->Continuations.Add(*this);
        }
        void await_resume() const
        {
            if (_state)
                _state->ThrowUnlessCompleted();
        }

    protected:
        Ref<TaskState> _state;

    private:
        void Run() override { _waiting.resume(); }
        void Drop() override {}

        std::coroutine_handle<> _waiting;
    };
    Awaiter operator co_await() const { return Awaiter(_state); }

protected:
    friend class Outcome;
    Ref<TaskState> _state;
};

template <class T>
class Task : public Task<void>
{
public:
    using promise_type = TaskPromise<T>;

    Task() = default; // counts as completed with T{}
    explicit Task(Ref<ValueTaskState<T>> state) : Task<void>(Ref<TaskState>(std::move(state))) {}

    // Of a task that has ended; throws if it was cancelled or failed.
    T Value() const { return ValueOf(_state); }

    class Awaiter final : public Task<void>::Awaiter
    {
    public:
        using Task<void>::Awaiter::Awaiter;
        T await_resume() const { return ValueOf(this->_state); }
    };
    Awaiter operator co_await() const { return Awaiter(_state); }

private:
    static T ValueOf(const Ref<TaskState>& state)
    {
        if (!state) {
            if constexpr (std::is_default_constructible_v<T>)
                return T{};
            else
                throw std::logic_error("This task was never started.");
        }
        state->ThrowUnlessCompleted();
        T& value = *static_cast<ValueTaskState<T>&>(*state).Value;
        if constexpr (std::is_copy_constructible_v<T>)
            return value;
        else
            return std::move(value); // there can be only one who takes it
    }
};

// Ends its task. The first call decides; each tells whether it was the one. Copies end the same task.
template <class T>
class TaskSource
{
    using State = std::conditional_t<std::is_void_v<T>, TaskState, ValueTaskState<T>>;

public:
    TaskSource() : _state(MakeRef<State>()) { _state->AddSource(); }
    TaskSource(const TaskSource& other) : _state(other._state) { _state->AddSource(); }
    TaskSource& operator=(TaskSource other)
    {
        std::swap(_state, other._state);
        return *this;
    }
    ~TaskSource() { _state->RemoveSource(); }

    ::Task<T> Task() const { return ::Task<T>(_state); }

    bool TryComplete() const
        requires std::is_void_v<T>
    {
        return Pinned()->End(TaskStatus::Completed);
    }
    template <class Value = T>
        requires(!std::is_void_v<T> && std::constructible_from<T, Value>)
    bool TryComplete(Value&& value) const
    {
        if (_state->Status != TaskStatus::Running)
            return false;
        _state->Value.emplace(std::forward<Value>(value));
        return Pinned()->End(TaskStatus::Completed);
    }
    bool TryCancel() const { return Pinned()->End(TaskStatus::Cancelled); }
    bool TryFail(std::exception_ptr error) const { return Pinned()->End(TaskStatus::Failed, std::move(error)); }
    template <std::derived_from<std::exception> Exception>
    bool TryFail(Exception exception) const
    {
        return TryFail(std::make_exception_ptr(std::move(exception)));
    }

private:
    Ref<State> Pinned() const { return _state; } // what runs may destroy this source

    Ref<State> _state;
};

template <class T>
Task<T> CompletedTask(T value)
{
    const TaskSource<T> source;
    source.TryComplete(std::move(value));
    return source.Task();
}
template <class T = void>
Task<T> CancelledTask()
{
    const TaskSource<T> source;
    source.TryCancel();
    return source.Task();
}
template <class T = void, class Exception>
Task<T> FailedTask(Exception exception)
{
    const TaskSource<T> source;
    source.TryFail(std::move(exception));
    return source.Task();
}

// Waits without ever throwing: `TaskStatus status = co_await Outcome(task);`
class Outcome final : public Task<>::Awaiter
{
public:
    explicit Outcome(const Task<>& task) : Awaiter(task._state) {}
    TaskStatus await_resume() const { return _state ? _state->Status : TaskStatus::Completed; }
};

// Waits for every task, then ends with the first failure or cancellation in the order of the list.
Task<> All(std::vector<Task<>> tasks);

// Ends with the task, or as cancelled when the token is cancelled before. The task itself goes on.
template <class T>
Task<T> Wait(Task<T> task, CancelToken token);

// ---------------------------------------------------------------- how coroutines make tasks

template <class T>
struct TaskPromiseBase {
    using State = std::conditional_t<std::is_void_v<T>, TaskState, ValueTaskState<T>>;

    Task<T> get_return_object() { return Task<T>(SharedState); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception()
    {
        try {
            throw;
        } catch (const Cancelled&) {
            End = TaskStatus::Cancelled;
        } catch (...) {
            End = TaskStatus::Failed;
            Error = std::current_exception();
        }
    }

    // The coroutine's parameters are gone before anything that waits for it goes on.
    struct Finish {
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<TaskPromise<T>> coroutine) const noexcept
        {
            TaskPromise<T>& promise = coroutine.promise();
            const Ref<State> state = std::move(promise.SharedState);
            const TaskStatus end = promise.End;
            std::exception_ptr error = std::move(promise.Error);
            coroutine.destroy();
            state->End(end, std::move(error));
        }
        void await_resume() const noexcept {}
    };
    Finish final_suspend() noexcept { return {}; }

    Ref<State> SharedState = MakeRef<State>();
    TaskStatus End = TaskStatus::Completed;
    std::exception_ptr Error;
};

template <class T>
struct TaskPromise : TaskPromiseBase<T> {
    template <class Value = T>
    void return_value(Value&& value)
    {
        this->SharedState->Value.emplace(std::forward<Value>(value));
    }
};

template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    void return_void() {}
};

template <class T>
Task<T> Wait(Task<T> task, CancelToken token)
{
    if (task.HasEnded() || !token.CanBeCancelled())
        return task;
    const TaskSource<T> source;
    token.OnCancel([source] { source.TryCancel(); }).AddTo(source.Task());
    task.OnEnd([task, source] {
            if (task.Status() == TaskStatus::Cancelled)
                source.TryCancel();
            else if (task.Status() == TaskStatus::Failed)
                source.TryFail(task.Error());
            else if constexpr (std::is_void_v<T>)
                source.TryComplete();
            else
                source.TryComplete(task.Value());
        })
        .AddTo(source.Task());
    return source.Task();
}

#pragma once
#include "reactive/FrameWaits.h"

#include <any>
#include <memory>

// A task for those who want callbacks instead of waiting. The first attached runs first, whatever its kind; all run at
// once when the promise is settled already. What is cancelled counts as rejected.
template <class TResult = void>
class Promise
{
public:
    using ResultType = TResult;

    Promise() = default; // resolved
    explicit Promise(Task<TResult> task) : _task(std::move(task)) {}

    const Promise& Always(std::invocable auto callback) const
    {
        _task.OnEnd(std::move(callback));
        return *this;
    }
    template <class Callback> // takes the result, if there is one
    const Promise& Done(Callback callback) const
    {
        return Always([callback = std::move(callback), task = _task]() mutable {
            if (task.Status() == TaskStatus::Completed)
                CallWithResult(callback, task);
        });
    }
    template <std::invocable<std::exception_ptr> Callback>
    const Promise& Fail(Callback callback) const
    {
        return Always([callback = std::move(callback), promise = *this]() mutable {
            if (promise.IsRejected())
                callback(promise.Error());
        });
    }

    bool IsPending() const { return !_task.HasEnded(); }
    bool IsResolved() const { return _task.Status() == TaskStatus::Completed; }
    bool IsRejected() const { return !IsPending() && !IsResolved(); }
    std::exception_ptr Error() const
    {
        return _task.Status() == TaskStatus::Cancelled ? std::make_exception_ptr(Cancelled()) : _task.Error();
    }
    const Task<TResult>& AsTask() const { return _task; }
    std::any& DebugObject() const { return *_debugObject; } // whatever its holders attach, to find it by

    // Goes on with the promise that `next` makes of the result; after a rejection with the one that `recover` makes of
    // the error, if it is given.
    template <class Next, class Recover = std::nullptr_t>
    auto Then(Next next, Recover recover = {}) const
    {
        using Step = decltype(CallWithResult(next, _task));
        return Promise<typename Step::ResultType>(Chain<Step>(_task, std::move(next), std::move(recover)));
    }
    // Once this one is resolved, settles as the other one does.
    template <class Result>
    Promise<Result> Then(Promise<Result> next) const
    {
        return Then([next = std::move(next)](const auto&...) { return next; });
    }
    // The same with functions that give the result itself.
    template <class Next, class Recover = std::nullptr_t>
    auto ThenResolveWith(Next next, Recover recover = {}) const
    {
        using Result = decltype(CallWithResult(next, _task));
        return Promise<Result>(Convert<Result>(_task, std::move(next), std::move(recover)));
    }

private:
    template <class Function>
    static auto CallWithResult(Function& function, const Task<TResult>& task)
    {
        if constexpr (std::is_void_v<TResult>)
            return function();
        else
            return function(task.Value());
    }

    template <class Step, class Next, class Recover>
    static Task<typename Step::ResultType> Chain(Task<TResult> task, Next next, Recover recover)
    {
        co_await Outcome(task);
        if constexpr (!std::is_null_pointer_v<Recover>) {
            if (task.Status() != TaskStatus::Completed)
                co_return co_await recover(Promise(task).Error()).AsTask();
        }
        task.ThrowUnlessCompleted();
        co_return co_await CallWithResult(next, task).AsTask();
    }
    template <class Result, class Next, class Recover>
    static Task<Result> Convert(Task<TResult> task, Next next, Recover recover)
    {
        co_await Outcome(task);
        if constexpr (!std::is_null_pointer_v<Recover>) {
            if (task.Status() != TaskStatus::Completed)
                co_return recover(Promise(task).Error());
        }
        task.ThrowUnlessCompleted();
        co_return CallWithResult(next, task);
    }

    Task<TResult> _task;
    std::shared_ptr<std::any> _debugObject = std::make_shared<std::any>();
};

// Settles its promise, once.
template <class TResult = void>
class Deferred
{
public:
    const ::Promise<TResult>& Promise() const { return _promise; }

    template <class... Value>
    void Resolve(Value&&... value) const
    {
        RequireFirst(_source.TryComplete(std::forward<Value>(value)...));
    }
    void Reject(std::exception_ptr error) const { RequireFirst(_source.TryFail(std::move(error))); }
    void Dispose() const // resolves it, unless it is settled
        requires std::is_void_v<TResult>
    {
        _source.TryComplete();
    }
    // Settles it as the other promise is settled.
    void ResolveOrRejectWith(const ::Promise<TResult>& promise) const
    {
        promise.Done([self = *this](const auto&... result) { self.Resolve(result...); });
        promise.Fail([self = *this](std::exception_ptr error) { self.Reject(error); });
    }

private:
    static void RequireFirst(bool isFirst)
    {
        if (!isFirst)
            throw std::logic_error("This promise is settled already.");
    }

    TaskSource<TResult> _source;
    ::Promise<TResult> _promise{_source.Task()};
};

// Settles when all have: with the list, or with the first error in its order.
template <class TResult = void>
Promise<std::vector<Promise<TResult>>> When(std::vector<Promise<TResult>> promises)
{
    std::vector<Task<>> tasks;
    for (const Promise<TResult>& promise : promises)
        tasks.push_back(promise.AsTask());
    return Promise<>(All(std::move(tasks))).ThenResolveWith([promises] { return promises; });
}

// Rejects what is still pending after these seconds of real time.
template <class TResult>
Task<> Timeout(Deferred<TResult> deferred, float seconds, FrameWaits& frames)
{
    if (seconds > 0)
        co_await frames.Delay(seconds * 1000.0, DelayClock::Real);
    if (deferred.Promise().IsPending())
        deferred.Reject(std::make_exception_ptr(std::runtime_error("timed out")));
}

#pragma once
#include "reactive/Disposable.h"

class ContinuationList;

// Something that runs once, when a task ends or a token is cancelled.
class Continuation
{
public:
    Continuation() = default;
    Continuation(const Continuation&) = delete;
    Continuation& operator=(const Continuation&) = delete;

    virtual ~Continuation() = default;

private:
    friend ContinuationList;
    virtual void Run() = 0;
    virtual void Drop() = 0; // it will never run

    Continuation* _previous = nullptr;
    Continuation* _next = nullptr;
};

// Runs its continuations in the order in which they came. Meanwhile others may be taken out.
class ContinuationList
{
public:
    ContinuationList() = default;
    ContinuationList(const ContinuationList&) = delete;
    ContinuationList& operator=(const ContinuationList&) = delete;
    ~ContinuationList();

    void Add(Continuation& continuation);
    void Remove(Continuation& continuation);
    void RunAll();
    // Calls the function when the others run. The handle takes it out.
    template <std::invocable Function>
    Disposable Add(Function function);

private:
    Continuation* TakeFirst();

    Continuation* _first = nullptr;
    Continuation* _last = nullptr;
};

// Calls a function of somebody else: what it throws goes to the log.
template <class Function, class... Arguments>
void CallGuarded(Function& function, const Arguments&... arguments);
void LogCurrentException() noexcept;

template <class Function, class... Arguments>
void CallGuarded(Function& function, const Arguments&... arguments)
{
    try {
        function(arguments...);
    } catch (...) {
        LogCurrentException();
    }
}

template <class Function>
class CallbackContinuation final : public DisposableState, public Continuation
{
public:
    CallbackContinuation(ContinuationList& list, Function function) : _list(&list), _function(std::move(function))
    {
        AddReference(); // the list's
        list.Add(*this);
    }

private:
    void Run() override
    {
        _list = nullptr;
        _disposed = true;
        Function function = std::move(*_function);
        Drop();
        CallGuarded(function);
    }
    void Drop() override
    {
        _list = nullptr;
        _function.reset();
        RemoveReference();
    }
    void OnDispose() override
    {
        if (!_list)
            return;
        _list->Remove(*this);
        Drop();
    }

    ContinuationList* _list;
    std::optional<Function> _function;
};

template <std::invocable Function>
Disposable ContinuationList::Add(Function function)
{
    return Disposable(Ref<DisposableState>(new CallbackContinuation<Function>(*this, std::move(function))));
}

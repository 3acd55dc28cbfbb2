#pragma once
#include "reactive/Continuations.h"

#include <stdexcept>

// What a wait throws when it, or the task it waits for, was cancelled.
class Cancelled : public std::runtime_error
{
public:
    explicit Cancelled(const std::string& message = "The task was cancelled.") : std::runtime_error(message) {}
};

class CancelState final : public RefCounted
{
public:
    bool IsCancelled = false;
    ContinuationList Callbacks;
};

// Tells that something is to end. A default-made token is never cancelled.
class CancelToken
{
public:
    CancelToken() = default;

    bool IsCancelled() const { return _state && _state->IsCancelled; }
    bool CanBeCancelled() const { return static_cast<bool>(_state); }
    void ThrowIfCancelled() const
    {
        if (IsCancelled())
            throw Cancelled();
    }
    // Runs the callback inside Cancel, or at once when the token is cancelled already.
    template <std::invocable Callback>
    Disposable OnCancel(Callback callback) const;
    void Add(Disposable item) const; // disposed when the token is cancelled

private:
    friend class CancelSource;
    explicit CancelToken(Ref<CancelState> state) : _state(std::move(state)) {}

    Ref<CancelState> _state;
};

// Cancels its token once, for good. Its own end cancels nothing.
class CancelSource
{
public:
    CancelSource() = default;
    // Is cancelled together with the first of these, as long as it lives.
    explicit CancelSource(std::initializer_list<CancelToken> linkedTo);
    CancelSource(CancelSource&& other) noexcept { *this = std::move(other); }
    CancelSource& operator=(CancelSource&& other) noexcept
    {
        std::swap(_state, other._state);
        std::swap(_links, other._links);
        return *this;
    }
    ~CancelSource();

    CancelToken Token() const { return CancelToken(_state); }
    bool IsCancelled() const { return _state->IsCancelled; }
    void Cancel() const { Cancel(_state); } // runs the callbacks in the order in which they came

private:
    static void Cancel(Ref<CancelState> state);

    Ref<CancelState> _state = MakeRef<CancelState>();
    std::vector<Disposable> _links;
};

template <std::invocable Callback>
Disposable CancelToken::OnCancel(Callback callback) const
{
    if (!_state)
        return {};
    if (!_state->IsCancelled)
        return _state->Callbacks.Add(std::move(callback));
    CallGuarded(callback);
    return {};
}

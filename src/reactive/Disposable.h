#pragma once
#include "reactive/Ref.h"

#include <optional>
#include <vector>

class DisposableState;

// Tells whether what it points to is still there.
struct WeakDisposableState final : RefCounted {
    DisposableState* Target = nullptr;
};

// What a Disposable ends.
class DisposableState : public RefCounted
{
public:
    bool IsDisposed() const { return _disposed; }
    void Dispose()
    {
        if (std::exchange(_disposed, true))
            return;
        const Ref<DisposableState> alive(this);
        OnDispose();
    }

    const Ref<WeakDisposableState>& Weak()
    {
        if (!_weak) {
            _weak = MakeRef<WeakDisposableState>();
            _weak->Target = this;
        }
        return _weak;
    }

protected:
    virtual void OnDispose() = 0;

    bool _disposed = false;

private:
    // What it holds may end it when it goes, and must find nothing then.
    void Delete() override
    {
        if (_weak)
            _weak->Target = nullptr;
        delete this;
    }

    Ref<WeakDisposableState> _weak;
};

// The handle to something that can be ended once: a subscription, a registration. Dropping the handle ends nothing.
class Disposable
{
public:
    Disposable() = default;
    explicit Disposable(Ref<DisposableState> state) : _state(std::move(state)) {}
    // Runs the action at the first Dispose.
    template <std::invocable Action>
    explicit Disposable(Action action) : _state(MakeRef<ActionState<Action>>(std::move(action)))
    {
    }

    void Dispose() const
    {
        if (_state)
            _state->Dispose();
    }
    bool IsDisposed() const { return !_state || _state->IsDisposed(); }

    // Ends it together with its owner: a component, a group, a token, a task, or whatever else has Add(Disposable).
    template <class Owner>
    Disposable AddTo(Owner&& owner) const
    {
        owner.Add(*this);
        return *this;
    }

private:
    friend class WeakDisposable;

    template <class Action>
    class ActionState final : public DisposableState
    {
    public:
        explicit ActionState(Action action) : _action(std::move(action)) {}

    private:
        void OnDispose() override
        {
            Action action = std::move(*_action);
            _action.reset();
            action();
        }

        std::optional<Action> _action;
    };

    Ref<DisposableState> _state;
};

// A handle that does not keep alive what it ends. Use it for what in turn keeps the holder alive.
class WeakDisposable
{
public:
    WeakDisposable() = default;
    explicit WeakDisposable(const Disposable& disposable)
    {
        if (!disposable.IsDisposed())
            _state = disposable._state->Weak();
    }

    void Dispose() const
    {
        if (_state && _state->Target)
            _state->Target->Dispose();
    }
    bool IsDisposed() const { return !_state || !_state->Target || _state->Target->IsDisposed(); }

private:
    Ref<WeakDisposableState> _state;
};

// Disposes what was added, in that order: when told to, and at its own end.
class DisposableGroup
{
public:
    DisposableGroup() = default;
    DisposableGroup(const DisposableGroup&) = delete;
    DisposableGroup& operator=(const DisposableGroup&) = delete;
    ~DisposableGroup() { Dispose(); }

    void Add(Disposable item); // disposed at once in a group that is disposed
    void Clear();              // the group can be filled again
    void Dispose();
    bool IsDisposed() const { return _disposed; }

private:
    std::vector<Disposable> _items;
    bool _disposed = false;
};

// One handle that disposes all of them in order.
Disposable Together(std::vector<Disposable> items);

#pragma once
#include "reactive/Subscriber.h"

// A list of handlers that its owner calls, by the same rules as a stream: inside the call, in the order in which they
// came, and they may come and go meanwhile. Its members are named On…: `button.OnPress.Subscribe([this] { … });`
template <class... Values>
class Event
{
public:
    Event() = default;
    Event(Event&&) = default;
    Event& operator=(Event&&) = default;

    template <class Handler>
    Disposable Subscribe(Handler handler)
    {
        if (!_state)
            _state = MakeRef<State>();
        const Ref<Listener> listener(new HandlerListener<Handler>(std::move(handler)));
        _state->Listeners.Add(Ref<SubscriberBase>(listener));
        return Disposable(Ref<DisposableState>(listener));
    }

    void Publish(Values... values) const
    {
        if (!_state)
            return;
        const Ref<State> alive = _state;
        alive->Listeners.ForEach([&](SubscriberBase& listener) { static_cast<Listener&>(listener).Hear(values...); });
    }

    bool HasSubscribers() const { return _state && !_state->Listeners.IsEmpty(); }

private:
    struct State final : RefCounted {
        SubscriberList Listeners;
    };
    class Listener : public SubscriberBase
    {
    public:
        virtual void Hear(Values&... values) = 0;
    };
    template <class Handler>
    class HandlerListener final : public Listener
    {
    public:
        explicit HandlerListener(Handler handler) : _handler(std::move(handler)) {}

    private:
        void Hear(Values&... values) override
        {
            try {
                CallHandler(*_handler, values...);
            } catch (...) {
                LogCurrentException();
            }
        }
        void LetGo() override { _handler.reset(); }

        std::optional<Handler> _handler;
    };

    Ref<State> _state;
};

#pragma once
#include "reactive/Continuations.h"

#include <exception>

class SubscriberList;

// One subscription. Whoever feeds it keeps it: a list, or the handler of another subscription before it. It knows those
// only weakly, so that a stream that is gone takes all its subscriptions with it.
class SubscriberBase : public DisposableState
{
public:
    void AddFeed(const Disposable& feed);                     // ends with this one
    void Add(Disposable item) { _ties.Add(std::move(item)); } // so does this, which is kept alive

protected:
    // A handler that ends its own subscription must last until it returns. Lists see to that while they are walked;
    // every other call of the handler is wrapped in one of these.
    class Call
    {
    public:
        explicit Call(SubscriberBase& subscriber) : _subscriber(subscriber) { ++_subscriber._calls; }
        Call(const Call&) = delete;
        ~Call()
        {
            --_subscriber._calls;
            if (_subscriber.IsDisposed())
                _subscriber.LetGoUnlessCalled();
        }

    private:
        SubscriberBase& _subscriber;
    };

    void OnDispose() override;
    virtual void LetGo() = 0; // the handler will never be called again: what it captured can go

private:
    friend SubscriberList;
    void LetGoUnlessCalled();

    SubscriberList* _list = nullptr; // still, when that is walked while this one is disposed
    int _calls = 0;
    std::vector<WeakDisposable> _feeds;
    DisposableGroup _ties;
};

// Subscribers in their order. They may come and go while they are called: who goes is not called any more, who comes
// waits for the next time.
class SubscriberList
{
public:
    SubscriberList() = default;
    SubscriberList(const SubscriberList&) = delete;
    SubscriberList& operator=(const SubscriberList&) = delete;
    ~SubscriberList() { DisposeAll(); }

    void Add(const Ref<SubscriberBase>& subscriber);
    bool IsEmpty() const { return _subscribers.empty(); }
    void DisposeAll();

    template <class Call>
    void ForEach(const Call& call)
    {
        const Walk walk(*this);
        for (std::size_t i = 0, count = _subscribers.size(); i < count; ++i) {
            if (!_subscribers[i]->IsDisposed())
                call(*_subscribers[i]);
        }
    }

private:
    friend SubscriberBase;

    // While one exists, nobody leaves the list.
    class Walk
    {
    public:
        explicit Walk(SubscriberList& list) : _list(list) { ++_list._walks; }
        Walk(const Walk&) = delete;
        ~Walk()
        {
            --_list._walks;
            if (_list._someAreGone)
                _list.RemoveTheGone();
        }

    private:
        SubscriberList& _list;
    };
    void RemoveTheGone(); // once nobody walks

    std::vector<Ref<SubscriberBase>> _subscribers;
    int _walks = 0;
    bool _someAreGone = false;
};

// Calls a handler that takes the values, or none.
template <class Handler, class... Values>
void CallHandler(Handler& handler, Values&... values)
{
    if constexpr (std::invocable<Handler&, Values&...>)
        handler(values...);
    else
        handler();
}

template <class T>
class Subscriber : public SubscriberBase
{
public:
    void Next(const T& value)
    {
        if (this->IsDisposed())
            return;
        const typename SubscriberBase::Call call(*this);
        Deliver(value);
    }
    void Deliver(const T& value) // for lists
    {
        try {
            OnNext(value);
        } catch (...) {
            LogCurrentException();
        }
    }
    // The stream has completed, or failed with an error.
    void End(std::exception_ptr error = {})
    {
        if (std::exchange(this->_disposed, true))
            return;
        const Ref<Subscriber> alive(this);
        {
            const typename SubscriberBase::Call call(*this);
            try {
                OnEnd(std::move(error));
            } catch (...) {
                LogCurrentException();
            }
        }
        this->OnDispose();
    }

private:
    virtual void OnNext(const T& value) = 0;
    virtual void OnEnd(std::exception_ptr error) = 0;
};

template <class T, class NextHandler, class EndHandler>
class HandlerSubscriber final : public Subscriber<T>
{
public:
    HandlerSubscriber(NextHandler onNext, EndHandler onEnd)
        : _handlers(std::in_place, std::move(onNext), std::move(onEnd))
    {
    }

private:
    struct Handlers {
        Handlers(NextHandler onNext, EndHandler onEnd) : OnNext(std::move(onNext)), OnEnd(std::move(onEnd)) {}
        NextHandler OnNext;
        EndHandler OnEnd;
    };

    void OnNext(const T& value) override { CallHandler(_handlers->OnNext, value); }
    void OnEnd(std::exception_ptr error) override { CallHandler(_handlers->OnEnd, error); }
    void LetGo() override { _handlers.reset(); }

    std::optional<Handlers> _handlers;
};

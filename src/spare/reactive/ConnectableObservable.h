#pragma once
#include "reactive/Subject.h"

// Listens to another stream only while connected, and hands its latest value to whoever subscribes.
template <class T>
class ConnectableObservable : public Observable<T>
{
public:
    explicit ConnectableObservable(Observable<T> source) : ConnectableObservable(std::make_shared<State>(source)) {}

    // A second connection is the first one.
    WeakDisposable Connect() const
    {
        if (_state->Connection.IsDisposed()) {
            const auto end = [state = _state](std::exception_ptr error) {
                if (error)
                    state->Out.Fail(error);
                else
                    state->Out.Complete();
            };
            _state->Connection = WeakDisposable(
                _state->Source.Subscribe([state = _state](const T& value) { state->Out.Publish(value); }, end));
        }
        return _state->Connection;
    }

private:
    struct State {
        explicit State(Observable<T> source) : Source(std::move(source)) {}
        Observable<T> Source;
        ReplaySubject<T> Out;
        WeakDisposable Connection; // the source keeps it
    };
    explicit ConnectableObservable(const std::shared_ptr<State>& state)
        : Observable<T>(MakeObservable<T>(
              [state](const Ref<Subscriber<T>>& out) { state->Out.FeedInto(out, Observable<T>::Pass); })),
          _state(state)
    {
    }

    std::shared_ptr<State> _state;
};

#pragma once
#include "reactive/Observable.h"

// A configured object, with the task that ends when its present configuration ends: completed when it was finished,
// cancelled when another configuration replaced it or the object is gone. What is built for one configuration is tied
// to it: `subscription.AddTo(lifecycle)`.
template <class TObject>
struct Lifecycle {
    TObject* Object = nullptr;
    ::Task<> Task;

    auto operator co_await() const { return Task.operator co_await(); }
    void Add(Disposable item) const { Task.Add(std::move(item)); }
};

// Tells each new lifecycle of its object; whoever subscribes gets the latest first.
template <class TObject>
class ILifecycleReporter
{
public:
    virtual ~ILifecycleReporter() = default;
    virtual Observable<Lifecycle<TObject>> ObservableLifecycle() const = 0;
};

#pragma once
#include "reactive/Subscriber.h"
#include "reactive/Task.h"

#include <memory>
#include <optional>

// For streams whose values say nothing but "now".
struct Unit {
    bool operator==(const Unit&) const = default;
};

// Where an observable's values come from.
template <class T>
class StreamSource : public RefCounted
{
public:
    // Keeps the subscriber in a list, or ends it. One that is neither kept nor ended hears nothing more.
    virtual void Attach(const Ref<Subscriber<T>>& subscriber) = 0;
};

template <class T>
class Observable;
template <class T>
struct FollowedStreams;
// A stream that hands each new subscriber to a function, which feeds it.
template <class T, class Function>
Observable<T> MakeObservable(Function attach);
// The value, then completion, for each subscriber.
template <class T>
Observable<T> Just(T value);
// One value when the task ends, in whatever way, or when the token is cancelled; then completion.
Observable<Unit> EndOf(const Task<>& task);
Observable<Unit> EndOf(const CancelToken& token);

void LogFailure(const std::exception_ptr& error); // nothing for none, nor for a cancellation

// A stream of values that one can only listen to. Copies listen to the same stream; a default-made one is silent.
// Values are delivered inside the publishing call, in the order of subscription. Handlers take the value or nothing.
template <class T>
class Observable
{
public:
    using ValueType = T;

    Observable() = default;
    explicit Observable(Ref<StreamSource<T>> source) : _source(std::move(source)) {}
    explicit operator bool() const { return static_cast<bool>(_source); }

    template <class OnNext>
    Disposable Subscribe(OnNext onNext) const
    {
        return Subscribe(std::move(onNext), LogFailure);
    }
    // The second handler runs when the stream ends. It takes nothing, or the error: null if the stream completed.
    template <class OnNext, class OnEnd>
    Disposable Subscribe(OnNext onNext, OnEnd onEnd) const
    {
        if (!_source)
            return {};
        const Ref<Subscriber<T>> subscriber(
            new HandlerSubscriber<T, OnNext, OnEnd>(std::move(onNext), std::move(onEnd)));
        _source->Attach(subscriber);
        return Disposable(Ref<DisposableState>(subscriber));
    }

    // Every value turned into another.
    template <class Function>
    auto Map(Function function) const
    {
        using Result = std::decay_t<std::invoke_result_t<Function&, const T&>>;
        return Lift<Result>(
            [function] { return [function](const T& value, Subscriber<Result>& out) { out.Next(function(value)); }; });
    }
    // Only the values for which the condition holds.
    template <class Condition>
    Observable Filter(Condition condition) const
    {
        return Lift<T>([condition] {
            return [condition](const T& value, Subscriber<T>& out) {
                if (condition(value))
                    out.Next(value);
            };
        });
    }
    // All values from the first on for which the condition does not hold.
    template <class Condition>
    Observable SkipWhile(Condition condition) const
    {
        return Lift<T>([condition] {
            return [condition, skipping = true](const T& value, Subscriber<T>& out) mutable {
                skipping = skipping && condition(value);
                if (!skipping)
                    out.Next(value);
            };
        });
    }
    // No value that equals the one before it.
    Observable DropRepeats() const
    {
        return Lift<T>([] {
            return [last = std::optional<T>()](const T& value, Subscriber<T>& out) mutable {
                if (last && *last == value)
                    return;
                last = value;
                out.Next(value);
            };
        });
    }
    // One value, then the end.
    Observable First() const
    {
        return Lift<T>([] {
            return [isOver = false](const T& value, Subscriber<T>& out) mutable {
                if (std::exchange(isOver, true)) // the handler has published again
                    return;
                out.Next(value);
                out.End();
            };
        });
    }
    // The value first, at every subscription.
    Observable StartWith(T first) const
    {
        return MakeObservable<T>([source = *this, first](const Ref<Subscriber<T>>& out) {
            out->Next(first);
            source.FeedInto(out, Pass);
        });
    }
    // The value, if the stream completes without one.
    Observable DefaultIfEmpty(T value) const
    {
        return MakeObservable<T>([source = *this, value](const Ref<Subscriber<T>>& out) {
            const auto empty = std::make_shared<bool>(true);
            out->AddFeed(source.Subscribe(
                [out, empty](const T& next) {
                    *empty = false;
                    out->Next(next);
                },
                [out, empty, value](std::exception_ptr error) {
                    if (*empty && !error)
                        out->Next(value);
                    out->End(error);
                }));
        });
    }
    // Completes at the first value of the other stream, or at the end of the task or token.
    template <class Other>
    Observable TakeUntil(const Observable<Other>& stop) const
    {
        return MakeObservable<T>([source = *this, stop](const Ref<Subscriber<T>>& out) {
            out->AddFeed(stop.Subscribe([out] { out->End(); }, [] {}));
            source.FeedInto(out, Pass);
        });
    }
    Observable TakeUntil(const Task<>& task) const { return TakeUntil(EndOf(task)); }
    Observable TakeUntil(const CancelToken& token) const { return TakeUntil(EndOf(token)); }
    // Of a stream of streams: the values of the latest one.
    auto FollowLatest() const
        requires requires { typename T::ValueType; }
    {
        using Inner = typename T::ValueType;
        return MakeObservable<Inner>([source = *this](const Ref<Subscriber<Inner>>& out) {
            const auto all = std::make_shared<FollowedStreams<Inner>>(out);
            out->AddFeed(source.Subscribe([all](const T& next) { FollowedStreams<Inner>::Follow(all, next); },
                                          [all](std::exception_ptr error) { all->End(all->OuterEnded, error); }));
        });
    }

    // Subscribes on behalf of `out`: the handler gets each value and `out`. An end is passed on.
    template <class Result, class Handler>
    void FeedInto(const Ref<Subscriber<Result>>& out, Handler handler) const
    {
        if (out->IsDisposed())
            return;
        out->AddFeed(Subscribe([out, handler = std::move(handler)](const T& value) mutable { handler(value, *out); },
                               [out](std::exception_ptr error) { out->End(error); }));
    }
    static void Pass(const T& value, Subscriber<T>& out) { out.Next(value); }

protected:
    Ref<StreamSource<T>> _source;

private:
    template <class Result, class MakeHandler>
    Observable<Result> Lift(MakeHandler makeHandler) const
    {
        if (!_source)
            return {};
        return MakeObservable<Result>(
            [source = *this, makeHandler](const Ref<Subscriber<Result>>& out) { source.FeedInto(out, makeHandler()); });
    }
};

// What one subscriber of FollowLatest listens to.
template <class T>
struct FollowedStreams {
    explicit FollowedStreams(Ref<Subscriber<T>> out) : Out(std::move(out)) {}

    Ref<Subscriber<T>> Out;
    WeakDisposable Current;
    int Number = 0; // of the streams so far
    bool CurrentEnded = true;
    bool OuterEnded = false;

    static void Follow(const std::shared_ptr<FollowedStreams>& all, const Observable<T>& next)
    {
        all->Current.Dispose();
        all->CurrentEnded = false;
        const int number = ++all->Number;
        const Disposable current = next.Subscribe(
            [all, number](const T& value) {
                if (all->Number == number)
                    all->Out->Next(value);
            },
            [all, number](std::exception_ptr error) {
                if (all->Number == number)
                    all->End(all->CurrentEnded, error);
            });
        if (all->Number != number) {
            current.Dispose(); // its first value brought a newer stream
            return;
        }
        all->Current = WeakDisposable(current);
        all->Out->AddFeed(current);
    }
    // Of the two: the stream of streams, and the one that is followed.
    void End(bool& ended, std::exception_ptr error)
    {
        ended = true;
        if (error || (CurrentEnded && OuterEnded))
            Out->End(error);
    }
};

template <class T, class Function>
class FunctionSource final : public StreamSource<T>
{
public:
    explicit FunctionSource(Function attach) : _attach(std::move(attach)) {}
    void Attach(const Ref<Subscriber<T>>& subscriber) override { _attach(subscriber); }

private:
    Function _attach;
};

template <class T, class Function>
Observable<T> MakeObservable(Function attach)
{
    return Observable<T>(Ref<StreamSource<T>>(new FunctionSource<T, Function>(std::move(attach))));
}

template <class T>
Observable<T> Just(T value)
{
    return MakeObservable<T>([value = std::move(value)](const Ref<Subscriber<T>>& out) {
        out->Next(value);
        out->End();
    });
}

#pragma once
#include "reactive/Subscriber.h"
#include "reactive/Task.h"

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
            return [](const T& value, Subscriber<T>& out) {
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
            struct Followed {
                WeakDisposable Current;
                int Number = 0; // of the streams so far
                bool CurrentEnded = true;
                bool OuterEnded = false;
            };
            const auto followed = std::make_shared<Followed>();
            const auto follow = [out, followed](const T& inner) {
                followed->Current.Dispose();
                followed->CurrentEnded = false;
                const auto isCurrent = [followed, number = ++followed->Number] { return followed->Number == number; };
                const auto pass = [out, isCurrent](const Inner& value) {
                    if (isCurrent())
                        out->Next(value);
                };
                const Disposable current = inner.Subscribe(pass, [out, followed, isCurrent](std::exception_ptr error) {
                    if (!isCurrent())
                        return;
                    followed->CurrentEnded = true;
                    if (error || followed->OuterEnded)
                        out->End(error);
                });
                if (isCurrent()) {
                    followed->Current = WeakDisposable(current);
                    out->AddFeed(current);
                } else {
                    current.Dispose(); // its first value brought a newer stream
                }
            };
            out->AddFeed(source.Subscribe(follow, [out, followed](std::exception_ptr error) {
                followed->OuterEnded = true;
                if (error || followed->CurrentEnded)
                    out->End(error);
            }));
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

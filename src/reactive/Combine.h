#pragma once
#include "reactive/Observable.h"

// For a stream made of several: it ends when all of them have, or with the first that fails. Each gets a copy of this
// as the handler of its end.
template <class T>
auto EndWithAll(const Ref<Subscriber<T>>& out, std::size_t sources)
{
    if (sources == 0)
        out->End();
    return [out, open = std::make_shared<std::size_t>(sources)](std::exception_ptr error) {
        if (--*open == 0 || error)
            out->End(error);
    };
}

// The values of all streams. Completes when all have.
template <class T>
Observable<T> Merge(std::vector<Observable<T>> sources)
{
    return MakeObservable<T>([sources = std::move(sources)](const Ref<Subscriber<T>>& out) {
        const auto end = EndWithAll(out, sources.size());
        for (const Observable<T>& source : sources)
            out->AddFeed(source.Subscribe([out](const T& value) { out->Next(value); }, end));
    });
}

template <class T, class... Others>
    requires(sizeof...(Others) > 0)
Observable<T> Merge(const Observable<T>& first, const Others&... others)
{
    return Merge(std::vector<Observable<T>>{first, others...});
}

// The function of the latest values, once every stream has one and then for each new one. Completes when all have.
template <class Function, class... T>
auto CombineLatest(Function function, const Observable<T>&... sources)
{
    using Result = std::decay_t<std::invoke_result_t<Function&, const T&...>>;
    return MakeObservable<Result>([function, ... source = sources](const Ref<Subscriber<Result>>& out) {
        const auto latest = std::make_shared<std::tuple<std::optional<T>...>>();
        const auto end = EndWithAll(out, sizeof...(T));
        const auto publish = [function, out, latest] {
            std::apply(
                [&](const auto&... values) {
                    if ((values.has_value() && ...))
                        out->Next(function(*values...));
                },
                std::tuple(*latest)); // a handler may publish on a source
        };
        const auto follow = [&]<std::size_t Index, class Value>(std::integral_constant<std::size_t, Index>,
                                                                const Observable<Value>& one) {
            out->AddFeed(one.Subscribe(
                [latest, publish](const Value& value) {
                    std::get<Index>(*latest) = value;
                    publish();
                },
                end));
        };
        [&]<std::size_t... Index>(std::index_sequence<Index...>) {
            (follow(std::integral_constant<std::size_t, Index>(), source), ...);
        }(std::index_sequence_for<T...>());
    });
}

// The latest values of any number of streams, in the order of the list.
template <class T>
Observable<std::vector<T>> CombineLatest(std::vector<Observable<T>> sources)
{
    return MakeObservable<std::vector<T>>([sources = std::move(sources)](const Ref<Subscriber<std::vector<T>>>& out) {
        struct Latest {
            std::vector<std::optional<T>> Values;
            std::size_t Missing;
        };
        const auto latest =
            std::make_shared<Latest>(Latest{std::vector<std::optional<T>>(sources.size()), sources.size()});
        const auto end = EndWithAll(out, sources.size());
        for (std::size_t i = 0; i < sources.size(); ++i) {
            out->AddFeed(sources[i].Subscribe(
                [out, latest, i](const T& value) {
                    latest->Missing -= !latest->Values[i];
                    latest->Values[i] = value;
                    if (latest->Missing > 0)
                        return;
                    std::vector<T> values;
                    for (const std::optional<T>& one : latest->Values)
                        values.push_back(*one);
                    out->Next(values);
                },
                end));
        }
    });
}

// The next value that the stream publishes from now on. Cancelled if there will be none.
template <class T>
Task<T> Next(const Observable<T>& stream, CancelToken token = {})
{
    const TaskSource<T> source;
    const auto subscribed = std::make_shared<bool>(false);
    // Weakly, so that a stream that is gone takes the last source of the task with it.
    const WeakDisposable subscription(stream.Subscribe(
        [source, subscribed](const T& value) {
            if (*subscribed)
                source.TryComplete(value);
        },
        [source] { source.TryCancel(); }));
    source.Task().OnEnd([subscription] { subscription.Dispose(); });
    *subscribed = true;
    return Wait(source.Task(), std::move(token));
}

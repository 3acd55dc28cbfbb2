#include "reactive/Event.h"
#include "reactive/ReactiveProperty.h"

#include <benchmark/benchmark.h>

namespace
{
void Publish(benchmark::State& state)
{
    Subject<int> subject;
    int sum = 0;
    for (int i = 0; i < state.range(0); ++i)
        subject.Subscribe([&sum](int value) { sum += value; });
    for (auto _ : state) {
        subject.Publish(1);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(Publish)->Arg(1)->Arg(8);

void PublishEvent(benchmark::State& state)
{
    Event<int> onHit;
    int sum = 0;
    onHit.Subscribe([&sum](int value) { sum += value; });
    for (auto _ : state) {
        onHit.Publish(1);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(PublishEvent);

void PublishThroughThreeOperators(benchmark::State& state)
{
    ReactiveProperty<int> property;
    int sum = 0;
    property.Map([](int value) { return value & 1; })
        .DropRepeats()
        .Filter([](int value) { return value > 0; })
        .Subscribe([&sum](int value) { sum += value; });
    int value = 0;
    for (auto _ : state) {
        property.Set(++value);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(PublishThroughThreeOperators);

void SubscribeAndDispose(benchmark::State& state)
{
    Subject<int> subject;
    int sum = 0;
    for (auto _ : state)
        subject.Subscribe([&sum](int value) { sum += value; }).Dispose();
}
BENCHMARK(SubscribeAndDispose);

Task<int> Next(Task<int> task)
{
    co_return co_await task + 1;
}

void AwaitTask(benchmark::State& state)
{
    for (auto _ : state) {
        const TaskSource<int> source;
        const Task<int> next = Next(source.Task());
        source.TryComplete(1);
        benchmark::DoNotOptimize(next.Value());
    }
}
BENCHMARK(AwaitTask);
} // namespace

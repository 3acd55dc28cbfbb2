/*
 * Folds the values of a manager's lenses into one, waits for the lenses to go, and finishes lenses
 * that a caller holds. The sum, product and maximum all go through CombineLenses and differ only
 * in the start value and the step.
 */
#pragma once
#include "reactive/LensManager.h"

#include <limits>

// What the lenses of a manager say together, the newest first.
template <class TLens, class Value, class Combine>
Value CombineLenses(const LensManager<TLens>& manager, Value start, Combine combine)
{
    for (auto lens = manager.Lenses().rbegin(); lens != manager.Lenses().rend(); ++lens)
        start = combine(start, **lens);
    return start;
}
template <class TLens, class Function> // of what the function makes of each lens
auto SumLensValues(const LensManager<TLens>& manager, Function valueOf)
{
    using Value = std::decay_t<std::invoke_result_t<Function&, const TLens&>>;
    // Starts from a value-initialised Value, so without lenses a sum of numbers is 0.
    return CombineLenses(manager, Value(), [&](Value sum, const TLens& lens) { return sum + valueOf(lens); });
}
template <class TLens>
float SumLensValues(const LensManager<TLens>& manager)
{
    return SumLensValues(manager, [](const TLens& lens) -> float { return lens.Data(); });
}
template <class TLens>
float MultiplyLensValues(const LensManager<TLens>& manager)
{
    // Starts from 1, which is also the answer without lenses.
    return CombineLenses(manager, 1.0f, [](float product, const TLens& lens) { return product * lens.Data(); });
}
template <class TLens> // not a number without lenses
float MaxLensValue(const LensManager<TLens>& manager)
{
    if (!manager.AnyLensesExist())
        return std::numeric_limits<float>::quiet_NaN();
    // lowest() is the most negative float; min() would be a small positive one and hide lenses
    // with negative values.
    return CombineLenses(manager, std::numeric_limits<float>::lowest(), [](float greatest, const TLens& lens) {
        return greatest > lens.Data() ? greatest : lens.Data();
    });
}

// Ends when no lens stands.
template <class TLens>
Task<> LensesResolved(const LensManager<TLens>& manager)
{
    // The subscription refers to the manager, which therefore has to outlive the wait. TryComplete
    // allows for several changes that find no lens.
    const TaskSource<> source;
    const WeakDisposable subscription(manager.LensChanged().Subscribe([&manager, source] {
        if (!manager.AnyLensesExist())
            source.TryComplete();
    }));
    // Drops the subscription once the task ends, however it ends.
    source.Task().OnEnd([subscription] { subscription.Dispose(); });
    return source.Task();
}

// Finishes the lens, if there is one, and forgets it.
template <class TLens>
void FlushLens(Ref<TLens>& lens)
{
    // The caller's reference is emptied before Finish runs, so code that Finish sets off no longer
    // finds the lens there, and a second flush does nothing.
    if (const Ref<TLens> flushed = std::exchange(lens, {}))
        flushed->Finish();
}
template <class TLens>
void FlushLenses(std::vector<Ref<TLens>>& lenses) // the last first
{
    // Finish must not add to this vector, as that could invalidate the iterators.
    for (auto lens = lenses.rbegin(); lens != lenses.rend(); ++lens)
        FlushLens(*lens);
    lenses.clear();
}
template <class TLens>
bool IsNullOrFinished(const Ref<TLens>& lens)
{
    return !lens || lens->IsFinished();
}

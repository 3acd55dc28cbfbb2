/*
 * Holds one elapsed time in two forms, the exact float and observable whole seconds, behind an
 * interface that only reads.
 */
#pragma once
#include "reactive/ReactiveProperty.h"

class IReadOnlyArenaGameTimer
{
public:
    virtual ~IReadOnlyArenaGameTimer() = default;
    virtual float ElapsedSecondsFloat() const = 0;
    virtual const ReadOnlyReactiveProperty<int>& ObservableIntegerElapsedSeconds() const = 0;
};

// How long the battle has gone on, in its own time.
class ArenaGameTimer final : public IReadOnlyArenaGameTimer
{
public:
    void SetElapsedSeconds(float seconds)
    {
        _elapsedSeconds = seconds;
        // The cast drops the fraction, so 59.9 gives 59; the float is stored first and already
        // agrees when this changes.
        _intSeconds.Set(static_cast<int>(seconds));
    }
    float ElapsedSecondsFloat() const override { return _elapsedSeconds; }
    const ReadOnlyReactiveProperty<int>& ObservableIntegerElapsedSeconds() const override { return _intSeconds; }

private:
    float _elapsedSeconds = 0;
    ReactiveProperty<int> _intSeconds;
};

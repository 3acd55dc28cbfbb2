#pragma once
#include "base/Fixed.h"
#include "sim/state/State.h"

#include <functional>

namespace QvSim
{

// Counts down once and stays elapsed.
struct SingleTimer {
    Fixed TotalSeconds;
    Fixed SecondsRemaining;

    SingleTimer() = default;
    explicit SingleTimer(Fixed seconds) : TotalSeconds(seconds), SecondsRemaining(seconds) {}

    bool HasElapsed() const { return SecondsRemaining <= 0; }
    void Reset() { SecondsRemaining = TotalSeconds; }
    bool Tick(Fixed deltaSeconds) // true once the time is up, and from then on
    {
        if (!HasElapsed())
            SecondsRemaining = Max(SecondsRemaining - deltaSeconds, 0);
        return HasElapsed();
    }

    using State = StateOf<&SingleTimer::SecondsRemaining>;
};

// Fires at most once a tick; after a long tick it fires on the following ones until it has caught up.
struct RepeatingTimer {
    Fixed FrequencySeconds;
    Fixed SecondsRemaining;

    RepeatingTimer() = default;
    explicit RepeatingTimer(Fixed seconds) : FrequencySeconds(seconds), SecondsRemaining(seconds) {}

    bool Tick(Fixed deltaSeconds)
    {
        SecondsRemaining -= deltaSeconds;
        if (SecondsRemaining > 0)
            return false;
        SecondsRemaining += FrequencySeconds;
        return true;
    }

    using State = StateOf<&RepeatingTimer::SecondsRemaining>;
};

// Does something once a time has passed. Starting again replaces what was under way.
class TimedOperation
{
public:
    bool HasStarted = false;
    bool IsComplete = false;

    void Start(Fixed durationSeconds, std::function<void()> actionOnDone)
    {
        HasStarted = true;
        IsComplete = false;
        _timer = SingleTimer(durationSeconds);
        _actionOnDone = std::move(actionOnDone);
    }
    void Update(Fixed deltaSeconds)
    {
        if (!HasStarted || IsComplete || !_timer.Tick(deltaSeconds))
            return;
        IsComplete = true;
        if (_actionOnDone)
            _actionOnDone();
    }
    Fixed TotalSeconds() const { return _timer.TotalSeconds; }
    Fixed SecondsRemaining() const { return _timer.SecondsRemaining; }

private:
    SingleTimer _timer;
    std::function<void()> _actionOnDone;

public:
    using State = StateOf<&TimedOperation::HasStarted, &TimedOperation::IsComplete, &TimedOperation::_timer>;
};

} // namespace QvSim

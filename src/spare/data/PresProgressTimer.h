#pragma once
#include "base/Fixed.h"

#include <algorithm>

// Counts down beside the battle's own timers, to fill the bars of what is cooling down or being built.
class PresProgressTimer
{
public:
    float TotalSeconds = 1;
    float SecondsRemaining = 0;
    bool IsDone = false;

    void Configure(float totalSeconds) { TotalSeconds = totalSeconds; }
    void Configure(Fixed totalSeconds) { Configure(totalSeconds.ToFloat()); }

    // Goes on from what the battle says is left.
    void Continue(float secondsRemaining) { SecondsRemaining = secondsRemaining; }
    void Continue(Fixed secondsRemaining) { Continue(secondsRemaining.ToFloat()); }

    void Restart()
    {
        IsDone = false;
        SecondsRemaining = TotalSeconds;
    }

    void Update(float elapsedSeconds)
    {
        if (IsDone)
            return;
        SecondsRemaining = std::max(0.0f, SecondsRemaining - elapsedSeconds);
        IsDone = SecondsRemaining == 0;
    }

    // From 0 at the start to 1 when it is done.
    float CompletionFactor() const
    {
        const float elapsed = TotalSeconds - SecondsRemaining;
        return elapsed == 0 ? 0 : std::clamp(elapsed / TotalSeconds, 0.0f, 1.0f);
    }
};

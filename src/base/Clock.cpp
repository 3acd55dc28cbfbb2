/*
 * Adds frame lengths up into scaled and unscaled totals. A real clock reads the steady clock and
 * the system's date. A stepped one derives both from a single counter, which Advance moves.
 */
#include "base/Clock.h"

namespace
{
using Seconds = std::chrono::duration<double>;
// A stepped run begins on a date that looks like one.
constexpr auto SteppedStart = std::chrono::sys_days(std::chrono::year(2030) / 1 / 1);
} // namespace

Clock::Clock(Run run) : _run(run) {}

void Clock::StartFrame()
{
    StartFrame(RealTime() - _frameStarted);
}

void Clock::StartFrame(double frameSeconds)
{
    // Goes first, so that on a stepped clock the frame start noted below already includes this
    // step.
    Advance(frameSeconds);
    _frameStarted = RealTime();
    _unscaledFrameTime = frameSeconds;
    _frameTime = frameSeconds * TimeScale;
    _unscaledTime += _unscaledFrameTime;
    _time += _frameTime;
}

void Clock::Advance(double seconds)
{
    if (_run == Run::Stepped)
        _steppedTime += seconds;
}

double Clock::RealTime() const
{
    if (_run == Run::Stepped)
        return _steppedTime;
    return Seconds(std::chrono::steady_clock::now() - _started).count();
}

std::chrono::system_clock::time_point Clock::UtcNow() const
{
    if (_run == Run::Real)
        return std::chrono::system_clock::now();
    return SteppedStart + std::chrono::duration_cast<std::chrono::system_clock::duration>(Seconds(_steppedTime));
}

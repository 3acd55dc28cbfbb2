/*
 * Carries a timeline's time forwards while it plays, shows the clip there, and then holds, wraps
 * or stops at the end.
 */
#include "engine/animation/Timeline.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include <cmath>

void Timeline::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Timeline::OnEnable()
{
    if (PlaysOnAwake)
        Play();
}

void Timeline::Stop()
{
    _isPlaying = false;
    Time = 0;
}

void Timeline::Evaluate()
{
    if (!Clip)
        return;
    if (_pose.Clip() != Clip)
        _pose = ClipPose(Clip, Object());
    _pose.Show(Time);
}

void Timeline::Advance(float seconds)
{
    if (!_isPlaying || Source == TimeSource::Manual)
        return;
    Time += (Source == TimeSource::Unscaled ? _clock->UnscaledFrameTime() : seconds) * Speed;
    // Keeps what went over: 1.1 of 1 second goes on at 0.1.
    if (Time >= Duration() && End == AtEnd::Loop)
        Time = Duration() > 0 ? std::fmod(Time, Duration()) : 0;
    bool isOver = Time >= Duration();
    if (isOver)
        Time = Duration();
    Evaluate();
    // Comes after Evaluate, so that the last moment is shown although Stop sets the time to 0.
    if (isOver && End == AtEnd::Stop)
        Stop();
}

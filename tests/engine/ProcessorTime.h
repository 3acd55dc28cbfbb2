#pragma once
#include "engine/loop/Engine.h"

#include <ctime>

#if __has_feature(address_sanitizer)
inline constexpr int SlownessOfTests = 10; // watched by the sanitizers, which take their time
#else
inline constexpr int SlownessOfTests = 1;
#endif

// Of this thread, in milliseconds, so that a busy machine makes little difference.
inline double ProcessorTime()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1000000;
}

// Of the game itself, without the graphics driver.
inline double MillisecondsOfFrame(Engine& engine, double seconds = 1.0 / 60)
{
    const double start = ProcessorTime();
    engine.Step(seconds);
    DrawList& list = engine.Graphics.BeginFrame();
    engine.Painter.Draw(engine.Scenes.GetHooks(), list);
    engine.Canvases.Draw(list);
    return ProcessorTime() - start;
}

#pragma once
#include "engine/framework/ITimeSlicedLoader.h"

class Clock;
class FrameWaits;

// Runs loaders one after another, in slices with a frame between them, and logs how long each took.
class TimeSlicedLoadRunner
{
public:
    TimeSlicedLoadRunner(float sliceSeconds, std::vector<ITimeSlicedLoader*> loaders, const Clock& clock,
                         FrameWaits& frames);

    Task<> Run(CancelToken token = {}); // the runner has to last until it has ended

private:
    float _sliceSeconds;
    std::vector<ITimeSlicedLoader*> _loaders;
    const Clock& _clock;
    FrameWaits& _frames;
};

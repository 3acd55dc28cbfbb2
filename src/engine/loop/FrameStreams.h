#pragma once
#include "reactive/Subject.h"

// Moments of every frame, for those who are no components.
struct FrameStreams {
    Subject<Unit> NetworkTick; // after the input, before anything starts or updates
    Subject<Unit> Updated;     // after all Update hooks
    Subject<Unit> Ended;       // the frame is drawn
};

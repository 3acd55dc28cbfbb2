#pragma once
#include "base/Fixed.h"
#include "reactive/ReactiveProperty.h"

#include <cstdint>

// The clock of a battle: says when its next frame is due.
class IArenaSimClient
{
public:
    virtual ~IArenaSimClient() = default;
    virtual const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const = 0; // to be executed, or just executed
    virtual Fixed FrameStepSeconds() const = 0;
    virtual bool UpdateSim(float realSeconds) = 0; // true when a new frame is due
};

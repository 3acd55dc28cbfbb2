#pragma once
#include "sim/entities/EntityRef.h"

// A view of something that slugs can be sent to capture.
class IArenaCapturable
{
public:
    virtual ~IArenaCapturable() = default;
    virtual QvSim::EntityRef CapturableRef() const = 0;
};

#pragma once
#include "sim/events/SimEvent.h"

namespace QvSim
{

// A computer opponent says something.
struct DialogueEvent : SimEvent {
    explicit DialogueEvent(const char* text) : SimEvent{SimEventType::DialogueTriggered}, Text(text) {}
    const char* Text; // of a design record
};

} // namespace QvSim

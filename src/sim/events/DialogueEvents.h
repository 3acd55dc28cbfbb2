#pragma once
#include "sim/events/SimEvent.h"

namespace QvSim
{

// A computer opponent says something.
struct DialogueEvent : SimEvent {
    static constexpr SimEventType Kind = SimEventType::DialogueTriggered;
    explicit DialogueEvent(const char* text) : SimEvent{Kind}, Text(text) {}
    const char* Text; // of a design record
};

} // namespace QvSim

#pragma once
#include "sim/events/SimEvent.h"

namespace QvSim
{

class SimTeam;
class TowerSlot;

struct BuildSlotEvent : SimEvent {
    BuildSlotEvent(SimEventType type, const TowerSlot& slot) : SimEvent{type}, Slot(&slot) {}
    const TowerSlot* Slot;
};

struct BuildSlotCapturedEvent : EventOf<SimEventType::BuildSlotCaptured, BuildSlotEvent> {
    const SimTeam* NewOwner;
};
struct BuildSlotReleasedEvent : EventOf<SimEventType::BuildSlotReleased, BuildSlotEvent> {
};

} // namespace QvSim

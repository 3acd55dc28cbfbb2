#pragma once
#include "sim/events/SimEvent.h"

namespace QvSim
{

class SimTeam;
class TowerSlot;

struct BuildSlotCapturedEvent : SimEvent {
    BuildSlotCapturedEvent(const TowerSlot& slot, const SimTeam& newOwner)
        : SimEvent{SimEventType::BuildSlotCaptured}, Slot(&slot), NewOwner(&newOwner)
    {
    }
    const TowerSlot* Slot;
    const SimTeam* NewOwner;
};

struct BuildSlotReleasedEvent : SimEvent {
    explicit BuildSlotReleasedEvent(const TowerSlot& slot) : SimEvent{SimEventType::BuildSlotReleased}, Slot(&slot) {}
    const TowerSlot* Slot;
};

} // namespace QvSim

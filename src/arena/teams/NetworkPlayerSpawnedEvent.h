#pragma once
#include "sim/events/SimEvent.h"

namespace QvSim
{

// A human player has come in by network.
struct NetworkPlayerSpawnedEvent : SimEvent {
    explicit NetworkPlayerSpawnedEvent(int playerNumber)
        : SimEvent{SimEventType::NetworkPlayerSpawned}, PlayerNumber(playerNumber)
    {
    }
    int PlayerNumber;
};

} // namespace QvSim

#pragma once
#include "base/Fixed.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct EnergyEvent : SimEvent {
    EnergyEvent(SimEventType type, int playerNumber) : SimEvent{type}, PlayerNumber(playerNumber) {}
    int PlayerNumber;
};

struct EnergyReceivedEvent : EventOf<SimEventType::EnergyReceived, EnergyEvent> {
    Fixed AmountReceived; // after the multiplier
    Fixed NewTotal;
};
struct EnergySpentEvent : EventOf<SimEventType::EnergySpent, EnergyEvent> {
    Fixed AmountSpent;
    Fixed NewTotal;
};

// A human has come in beside the first: the map may hold more from now on.
struct NetworkPlayerSpawnedEvent : SimEvent {
    static constexpr SimEventType Kind = SimEventType::NetworkPlayerSpawned;
    NetworkPlayerSpawnedEvent(int playerNumber, int networkPlayerNumber)
        : SimEvent{Kind}, PlayerNumber(playerNumber), NetworkPlayerNumber(networkPlayerNumber)
    {
    }
    int PlayerNumber;
    int NetworkPlayerNumber;
};

} // namespace QvSim

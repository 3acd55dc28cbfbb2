#pragma once
#include "base/Fixed.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

struct EnergyReceivedEvent : SimEvent {
    EnergyReceivedEvent(int playerNumber, Fixed amountReceived, Fixed newTotal)
        : SimEvent{SimEventType::EnergyReceived},
          PlayerNumber(playerNumber),
          AmountReceived(amountReceived),
          NewTotal(newTotal)
    {
    }
    int PlayerNumber;
    Fixed AmountReceived; // after the multiplier
    Fixed NewTotal;
};

struct EnergySpentEvent : SimEvent {
    EnergySpentEvent(int playerNumber, Fixed amountSpent, Fixed newTotal)
        : SimEvent{SimEventType::EnergySpent}, PlayerNumber(playerNumber), AmountSpent(amountSpent), NewTotal(newTotal)
    {
    }
    int PlayerNumber;
    Fixed AmountSpent;
    Fixed NewTotal;
};

} // namespace QvSim

#pragma once
#include "data/Damage.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

class Nexus;

struct NexusSpawnedEvent : SimEvent {
    explicit NexusSpawnedEvent(const QvSim::Nexus& nexus) : SimEvent{SimEventType::NexusSpawned}, Nexus(&nexus) {}
    const QvSim::Nexus* Nexus;
};

// The host ends the battle at the first of these.
struct NexusDestroyedEvent : SimEvent {
    explicit NexusDestroyedEvent(const QvSim::Nexus& nexus) : SimEvent{SimEventType::NexusDestroyed}, Nexus(&nexus) {}
    const QvSim::Nexus* Nexus;
};

struct NexusTookDamageEvent : SimEvent {
    NexusTookDamageEvent(const QvSim::Nexus& nexus, const Damage& amount, int newTotal)
        : SimEvent{SimEventType::NexusTookDamage}, Nexus(&nexus), Amount(amount), NewTotal(newTotal)
    {
    }
    const QvSim::Nexus* Nexus;
    Damage Amount;
    int NewTotal;
};

struct NexusUpgradeResourceResearchedEvent : SimEvent {
    NexusUpgradeResourceResearchedEvent(const QvSim::Nexus& nexus, int rank)
        : SimEvent{SimEventType::NexusUpgradeResourceResearched}, Nexus(&nexus), Rank(rank)
    {
    }
    const QvSim::Nexus* Nexus;
    int Rank;
};

} // namespace QvSim

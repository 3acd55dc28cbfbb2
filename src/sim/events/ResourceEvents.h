#pragma once
#include "data/Damage.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

class Nexus;
class ResourceExtractor;
class ResourceGeyser;
class ResourcePatch;
class SimPlayer;
class SimTeam;
class WorkerAgent;

struct ResourceGeyserEvent : SimEvent {
    ResourceGeyserEvent(SimEventType type, const ResourceGeyser& geyser) : SimEvent{type}, Geyser(&geyser) {}
    const ResourceGeyser* Geyser;
};
struct ResourceGeyserSpawnedEvent : ResourceGeyserEvent {
    explicit ResourceGeyserSpawnedEvent(const ResourceGeyser& geyser)
        : ResourceGeyserEvent(SimEventType::ResourceGeyserSpawned, geyser)
    {
    }
};
struct ResourceGeyserCapturedEvent : ResourceGeyserEvent {
    ResourceGeyserCapturedEvent(const ResourceGeyser& geyser, const SimTeam& newOwner)
        : ResourceGeyserEvent(SimEventType::ResourceGeyserCaptured, geyser), NewOwner(&newOwner)
    {
    }
    const SimTeam* NewOwner;
};
struct ResourceGeyserReleasedEvent : ResourceGeyserEvent {
    explicit ResourceGeyserReleasedEvent(const ResourceGeyser& geyser)
        : ResourceGeyserEvent(SimEventType::ResourceGeyserReleased, geyser)
    {
    }
};

struct ResourceExtractorEvent : SimEvent {
    ResourceExtractorEvent(SimEventType type, const ResourceExtractor& extractor)
        : SimEvent{type}, Extractor(&extractor)
    {
    }
    const ResourceExtractor* Extractor;
};
struct ResourceExtractorSpawnedEvent : ResourceExtractorEvent {
    explicit ResourceExtractorSpawnedEvent(const ResourceExtractor& extractor)
        : ResourceExtractorEvent(SimEventType::ResourceExtractorSpawned, extractor)
    {
    }
};
struct ResourceExtractorFinishedConstructionEvent : ResourceExtractorEvent {
    explicit ResourceExtractorFinishedConstructionEvent(const ResourceExtractor& extractor)
        : ResourceExtractorEvent(SimEventType::ResourceExtractorFinishedConstruction, extractor)
    {
    }
};
struct ResourceExtractorHealthChangedEvent : ResourceExtractorEvent {
    ResourceExtractorHealthChangedEvent(const ResourceExtractor& extractor, const Damage& amount, int newTotal)
        : ResourceExtractorEvent(SimEventType::ResourceExtractorHealthChanged, extractor),
          Amount(amount),
          NewTotal(newTotal)
    {
    }
    Damage Amount;
    int NewTotal;
};
struct ResourceExtractorGeneratedResourcesEvent : ResourceExtractorEvent {
    ResourceExtractorGeneratedResourcesEvent(const ResourceExtractor& extractor, int amount, const SimPlayer& forPlayer)
        : ResourceExtractorEvent(SimEventType::ResourceExtractorGeneratedResources, extractor),
          Amount(amount),
          ForPlayer(&forPlayer)
    {
    }
    int Amount;
    const SimPlayer* ForPlayer;
};
struct ResourceExtractorDestroyedEvent : ResourceExtractorEvent {
    explicit ResourceExtractorDestroyedEvent(const ResourceExtractor& extractor)
        : ResourceExtractorEvent(SimEventType::ResourceExtractorDestroyed, extractor)
    {
    }
};

struct ResourcePatchSpawnedEvent : SimEvent {
    explicit ResourcePatchSpawnedEvent(const ResourcePatch& patch)
        : SimEvent{SimEventType::ResourcePatchSpawned}, Patch(&patch)
    {
    }
    const ResourcePatch* Patch;
};
struct ResourcePatchCapturedEvent : SimEvent {
    ResourcePatchCapturedEvent(const ResourcePatch& patch, const SimTeam* capturingTeam)
        : SimEvent{SimEventType::ResourcePatchCaptured}, Patch(&patch), CapturingTeam(capturingTeam)
    {
    }
    const ResourcePatch* Patch;
    const SimTeam* CapturingTeam;
};

struct WorkerSpawnedEvent : SimEvent {
    explicit WorkerSpawnedEvent(const WorkerAgent& worker) : SimEvent{SimEventType::WorkerSpawned}, Worker(&worker) {}
    const WorkerAgent* Worker;
};
struct WorkerDestroyedEvent : SimEvent {
    explicit WorkerDestroyedEvent(const WorkerAgent& worker) : SimEvent{SimEventType::WorkerDestroyed}, Worker(&worker)
    {
    }
    const WorkerAgent* Worker;
};
struct WorkerHealthChangedEvent : SimEvent {
    WorkerHealthChangedEvent(const WorkerAgent& worker, const QvSim::Damage& damage, int newTotal)
        : SimEvent{SimEventType::WorkerTookDamage}, Worker(&worker), Damage(damage), NewTotal(newTotal)
    {
    }
    const WorkerAgent* Worker;
    QvSim::Damage Damage;
    int NewTotal;
};
struct WorkerHarvestedResourcesEvent : SimEvent {
    WorkerHarvestedResourcesEvent(const WorkerAgent& worker, const ResourcePatch& patch, int amount)
        : SimEvent{SimEventType::ResourcesHarvested}, Worker(&worker), Patch(&patch), Amount(amount)
    {
    }
    const WorkerAgent* Worker;
    const ResourcePatch* Patch;
    int Amount;
};
struct WorkerDepositedResourcesEvent : SimEvent {
    WorkerDepositedResourcesEvent(const WorkerAgent& worker, const QvSim::Nexus& nexus, int amount)
        : SimEvent{SimEventType::ResourcesDesposited}, Worker(&worker), Nexus(&nexus), Amount(amount)
    {
    }
    const WorkerAgent* Worker;
    const QvSim::Nexus* Nexus;
    int Amount;
};

} // namespace QvSim

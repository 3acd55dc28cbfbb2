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

struct ResourceGeyserSpawnedEvent : EventOf<SimEventType::ResourceGeyserSpawned, ResourceGeyserEvent> {
};
struct ResourceGeyserCapturedEvent : EventOf<SimEventType::ResourceGeyserCaptured, ResourceGeyserEvent> {
    const SimTeam* NewOwner;
};
struct ResourceGeyserReleasedEvent : EventOf<SimEventType::ResourceGeyserReleased, ResourceGeyserEvent> {
};

struct ResourceExtractorEvent : SimEvent {
    ResourceExtractorEvent(SimEventType type, const ResourceExtractor& extractor)
        : SimEvent{type}, Extractor(&extractor)
    {
    }
    const ResourceExtractor* Extractor;
};

struct ResourceExtractorSpawnedEvent : EventOf<SimEventType::ResourceExtractorSpawned, ResourceExtractorEvent> {
};
struct ResourceExtractorFinishedConstructionEvent
    : EventOf<SimEventType::ResourceExtractorFinishedConstruction, ResourceExtractorEvent> {
};
struct ResourceExtractorHealthChangedEvent
    : EventOf<SimEventType::ResourceExtractorHealthChanged, ResourceExtractorEvent> {
    Damage Amount;
    int NewTotal;
};
struct ResourceExtractorGeneratedResourcesEvent
    : EventOf<SimEventType::ResourceExtractorGeneratedResources, ResourceExtractorEvent> {
    int Amount;
    const SimPlayer* ForPlayer;
};
struct ResourceExtractorDestroyedEvent : EventOf<SimEventType::ResourceExtractorDestroyed, ResourceExtractorEvent> {
};

struct ResourcePatchEvent : SimEvent {
    ResourcePatchEvent(SimEventType type, const ResourcePatch& patch) : SimEvent{type}, Patch(&patch) {}
    const ResourcePatch* Patch;
};

struct ResourcePatchSpawnedEvent : EventOf<SimEventType::ResourcePatchSpawned, ResourcePatchEvent> {
};
struct ResourcePatchExhaustedEvent : EventOf<SimEventType::ResourcePatchExhausted, ResourcePatchEvent> {
};
struct ResourcePatchCapturedEvent : EventOf<SimEventType::ResourcePatchCaptured, ResourcePatchEvent> {
    const SimTeam* CapturingTeam;
};

struct WorkerEvent : SimEvent {
    WorkerEvent(SimEventType type, const WorkerAgent& worker) : SimEvent{type}, Worker(&worker) {}
    const WorkerAgent* Worker;
};

struct WorkerSpawnedEvent : EventOf<SimEventType::WorkerSpawned, WorkerEvent> {
};
struct WorkerDestroyedEvent : EventOf<SimEventType::WorkerDestroyed, WorkerEvent> {
};
struct WorkerHealthChangedEvent : EventOf<SimEventType::WorkerTookDamage, WorkerEvent> {
    QvSim::Damage Damage;
    int NewTotal;
};
struct WorkerHarvestedResourcesEvent : EventOf<SimEventType::ResourcesHarvested, WorkerEvent> {
    const ResourcePatch* Patch;
    int Amount;
};
struct WorkerDepositedResourcesEvent : EventOf<SimEventType::ResourcesDesposited, WorkerEvent> {
    const QvSim::Nexus* Nexus;
    int Amount;
};

} // namespace QvSim

#include "sim/managers/WorkerAgentManager.h"

#include "sim/events/ResourceEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

WorkerAgentManager::WorkerAgentManager(SimWorld& world) : Table(world.EntityTables.Table<WorkerAgent>()), _world(world)
{
    Table.Populate([&](auto& pool) { pool.emplace_back(world).AddListener(*this); });
}

WorkerAgent* WorkerAgentManager::SpawnWorker(const WorkerAgentDI& data, SimPlayer& owner)
{
    WorkerAgent* worker = Table.TryCreateNew();
    if (!worker)
        return nullptr;
    worker->Configure(data, owner);
    _world.Events.Add(WorkerSpawnedEvent(*worker));
    return worker;
}

void WorkerAgentManager::TookDamage(WorkerAgent& worker, const Damage& damage, int newTotal)
{
    _world.Events.Add(WorkerHealthChangedEvent(worker, damage, newTotal));
    if (newTotal <= 0 && Table.TryMarkForRecycle(worker.Ref))
        _world.Events.Add(WorkerDestroyedEvent(worker));
}

void WorkerAgentManager::HarvestedResources(WorkerAgent& worker, ResourcePatch& patch, int amount)
{
    _world.Events.Add(WorkerHarvestedResourcesEvent(worker, &patch, amount));
}

void WorkerAgentManager::DepositedResources(WorkerAgent& worker, Nexus& nexus, int amount)
{
    _world.Events.Add(WorkerDepositedResourcesEvent(worker, &nexus, amount));
}

} // namespace QvSim

#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/WorkerAgent.h"

namespace QvSim
{

class WorkerAgentManager final : public IWorkerListener
{
public:
    explicit WorkerAgentManager(SimWorld& world);

    EntityTable<WorkerAgent>& Table;
    WorkerAgent* SpawnWorker(const WorkerAgentDI& data, SimPlayer& owner); // none when the table is full

    void TookDamage(WorkerAgent& worker, const Damage& damage, int newTotal) override;
    void HarvestedResources(WorkerAgent& worker, ResourcePatch& patch, int amount) override;
    void DepositedResources(WorkerAgent& worker, Nexus& nexus, int amount) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

#include "sim/entities/WorkerAgent.h"

#include "sim/entities/Nexus.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void WorkerStats::Configure(const WorkerAgentDI& data)
{
    MoveSpeed.SetBaseValue(data.MoveSpeed);
    GatherSpeed.SetBaseValue(data.GatherSpeed);
    GatherAmount.SetBaseValue(data.GatherAmount);
}

WorkerAgent::WorkerAgent(SimWorld& world) : _world(world)
{
    Body.OnHealthChanged = [this](const Damage& damage, int newTotal) {
        Notify(&IWorkerListener::TookDamage, *this, damage, newTotal);
    };
}

void WorkerAgent::Configure(const WorkerAgentDI& data, SimPlayer& owner)
{
    Data = &data;
    _owner = &owner;
    StatusEffects.Clear();
    Stats.Configure(data);
    Body.Configure(data.Health);
    AssignedPatch = nullptr;
    CarriedResources = 0;
    _destinationNexus = {};
    _harvestCooldown = 0;
}

void WorkerAgent::UpdateMovement(Fixed deltaSeconds)
{
    const BaseEntity* destination = AssignedPatch;
    if (CarriedResources > 0)
        destination = FindDestination();
    if (destination && Position != destination->Position)
        Movement.MoveTowards(destination->Position, Stats.MoveSpeed.CombinedValue() * deltaSeconds, deltaSeconds);
}

// The nexus chosen for the first load is kept as long as it stands.
Nexus* WorkerAgent::FindDestination()
{
    if (Nexus* nexus = _world.Get<Nexus>(_destinationNexus))
        return nexus;
    const auto allies = FactionSpecifier::AlliesOf(_owner->CurrentTeam->TeamNumber);
    Nexus* nexus = _world.Querier->Bases.TryGetNearestNexus(Position, allies);
    _destinationNexus = nexus ? nexus->Ref : EntityRef();
    return nexus;
}

void WorkerAgent::UpdateGather(Fixed deltaSeconds)
{
    if (CarriedResources > 0) {
        Nexus* nexus = _world.Get<Nexus>(_destinationNexus);
        if (!nexus || Position != nexus->Position)
            return;
        nexus->DepositResources(CarriedResources);
        Notify(&IWorkerListener::DepositedResources, *this, *nexus, CarriedResources);
        CarriedResources = 0;
        return;
    }
    if (!AssignedPatch || Position != AssignedPatch->Position)
        return;
    _harvestCooldown += deltaSeconds;
    if (_harvestCooldown < Stats.GatherSpeed.CombinedValue() || AssignedPatch->IsExhausted())
        return;
    _harvestCooldown = 0;
    CarriedResources = AssignedPatch->Harvest(Stats.GatherAmount.CombinedValue());
    Notify(&IWorkerListener::HarvestedResources, *this, *AssignedPatch, CarriedResources);
}

void WorkerAgent::Orphan()
{
    Body.ReceiveDamage(Damage(999, 0, 0, 0, 0, 0));
}

} // namespace QvSim

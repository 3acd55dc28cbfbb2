#pragma once
#include "sim/components/Destructible.h"
#include "sim/components/WalkMovement.h"
#include "sim/effects/AppliedStatusEffects.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"
#include "sim/stats/DynamicStat.h"

namespace QvSim
{

class Nexus;
class ResourcePatch;
class SimWorld;
class WorkerAgent;
struct WorkerAgentDI;

class IWorkerListener
{
public:
    virtual ~IWorkerListener() = default;
    virtual void TookDamage(WorkerAgent& worker, const Damage& damage, int newTotal) = 0;
    virtual void HarvestedResources(WorkerAgent& worker, ResourcePatch& patch, int amount) = 0;
    virtual void DepositedResources(WorkerAgent& worker, Nexus& nexus, int amount) = 0;
};

struct WorkerStats {
    FixDynamicStat MoveSpeed{StatType::MoveSpeed};
    FixDynamicStat GatherSpeed{StatType::Attack}; // seconds between two loads
    RoundedIntDynamicStat GatherAmount{StatType::Attack};

    void Configure(const WorkerAgentDI& data);

    using State = StateOf<&WorkerStats::MoveSpeed, &WorkerStats::GatherSpeed, &WorkerStats::GatherAmount>;
};

// Walks between its resource patch and the nearest nexus of its side, and carries what it finds.
class WorkerAgent final : public ListenableEntity<IWorkerListener>, public IDestructibleEntity, public IStatusEffectable
{
public:
    static constexpr std::uint16_t TypeId = 9;
    static constexpr int PoolSize = 128;

    explicit WorkerAgent(SimWorld& world);
    void Configure(const WorkerAgentDI& data, SimPlayer& owner);
    void UpdateMovement(Fixed deltaSeconds);
    void UpdateGather(Fixed deltaSeconds);
    void Orphan(); // its patch is lost, and that kills it
    void TakeStatusEffectDamage(const Damage& damage, EntityRef) override { Body.ReceiveDamage(damage); }
    StatModHandle TryAddStatMod(const IStatMod&) override { return {}; } // nothing makes it faster or slower

    const WorkerAgentDI* Data = nullptr;
    WorkerStats Stats;
    AppliedStatusEffects StatusEffects{*this, 0};
    WalkMovement Movement{*this};
    ResourcePatch* AssignedPatch = nullptr;
    int CarriedResources = 0;

    OwnerInfo Owner() const override { return OwnerInfo(_owner); }
    IDestructibleEntity* AsDestructible() override { return this; }

private:
    Nexus* FindDestination();

    SimWorld& _world;
    SimPlayer* _owner = nullptr;
    EntityRef _destinationNexus;
    Fixed _harvestCooldown;

public:
    using State = StateAfter<IDestructibleEntity, &WorkerAgent::Stats, &WorkerAgent::StatusEffects,
                             &WorkerAgent::AssignedPatch, &WorkerAgent::CarriedResources, &WorkerAgent::_owner,
                             &WorkerAgent::_destinationNexus, &WorkerAgent::_harvestCooldown>;
};

} // namespace QvSim

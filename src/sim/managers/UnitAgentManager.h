#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/UnitAgent.h"

namespace QvSim
{

class SimWorld;
struct TrainedUnit;

// Brings slugs to life and tells the event log what happens to them.
class UnitAgentManager final : public IUnitListener
{
public:
    explicit UnitAgentManager(SimWorld& world);

    EntityTable<UnitAgent>& Table;
    auto ActiveSlugs() const { return Table.Active(); }

    // None when all 256 are in the field. The group tells the slug where to go once all its members are there.
    UnitAgent* SpawnUnit(const ISimSlugInstanceData& data, const SlugStats& stats, int rank, SimPlayer& owner,
                         UnitGroup& group, UnitSpawnReason reason = UnitSpawnReason::BaseSpawn);
    // An entry of the pen. Gives how many of its slugs found room in the field.
    int SpawnTrained(const TrainedUnit& trained, SimPlayer& owner, UnitGroup& group, UnitSpawnReason reason);

    void UsedAbility(UnitAgent& unit, const SlugAbility& ability, FixedVector2 targetPosition) override;
    void TookDamage(UnitAgent& unit, const Damage& damage, int newHealth, EntityRef area) override;
    void Despawned(UnitAgent& unit, UnitDespawnReason reason) override;
    void ReadyToDie(UnitAgent& unit) override;
    void AddedStatusEffect(UnitAgent& unit, const StatusEffect& effect) override;
    void RemovedStatusEffect(UnitAgent& unit, const StatusEffect& effect) override;

private:
    SimWorld& _world;
    Nav::PathFinder _pathFinder;
};

} // namespace QvSim

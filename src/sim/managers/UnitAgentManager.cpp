#include "sim/managers/UnitAgentManager.h"

#include "sim/events/SlugEvents.h"
#include "sim/maps/MapData.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

UnitAgentManager::UnitAgentManager(SimWorld& world)
    : Table(world.EntityTables.Table<UnitAgent>()), _world(world), _pathFinder(world.Map.BaseAStarGridLayer)
{
    Table.Populate(
        [this](auto& pool) { pool.emplace_back(_world.Map.BaseAStarGridLayer, _pathFinder).AddListener(*this); });
}

UnitAgent* UnitAgentManager::SpawnUnit(const ISimSlugInstanceData& data, const SlugStats& stats, int rank,
                                       SimPlayer& owner, UnitGroup& group, UnitSpawnReason reason)
{
    UnitAgent* unit = Table.TryCreateNew();
    if (!unit)
        return nullptr;
    unit->Configure(data, stats, rank, owner, _world);
    unit->JoinGroup(group);
    _world.Events.Add(SlugSpawnedEvent(*unit, reason));
    return unit;
}

int UnitAgentManager::SpawnTrained(const TrainedUnit& trained, SimPlayer& owner, UnitGroup& group,
                                   UnitSpawnReason reason)
{
    for (int i = 0; i < trained.Amount; ++i) {
        UnitAgent* unit = SpawnUnit(*trained.SlugDI, trained.Stats, trained.Rank, owner, group, reason);
        if (!unit)
            return i;
        if (trained.HealthOverride)
            unit->Body.SetHealth(*trained.HealthOverride);
    }
    return trained.Amount;
}

void UnitAgentManager::UsedAbility(UnitAgent& unit, const SlugAbility& ability, FixedVector2 targetPosition)
{
    _world.Events.Add(SlugUsedAbilityEvent(unit, &ability, targetPosition));
}

// A dead slug stays in the field until it reports that it is ready to go.
void UnitAgentManager::TookDamage(UnitAgent& unit, const Damage& damage, int newHealth, EntityRef area)
{
    _world.Events.Add(SlugHealthChangedEvent(unit, damage, newHealth, area));
    if (newHealth > 0 || unit.UnitAliveState != UnitAliveState::Alive)
        return;
    unit.Kill();
    _world.Events.Add(SlugDestroyedEvent(unit));
}

void UnitAgentManager::Despawned(UnitAgent& unit, UnitDespawnReason reason)
{
    _world.Events.Add(SlugDespawnedEvent(unit, reason));
    Table.TryMarkForRecycle(unit.Ref);
}

void UnitAgentManager::ReadyToDie(UnitAgent& unit)
{
    Table.TryMarkForRecycle(unit.Ref);
}

void UnitAgentManager::AddedStatusEffect(UnitAgent& unit, const StatusEffect& effect)
{
    _world.Events.Add(SlugStatusAddedEvent(unit, effect.Data));
}

void UnitAgentManager::RemovedStatusEffect(UnitAgent& unit, const StatusEffect& effect)
{
    _world.Events.Add(SlugStatusRemovedEvent(unit, effect.Data));
}

} // namespace QvSim

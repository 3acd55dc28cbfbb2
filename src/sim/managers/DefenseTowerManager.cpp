/*
 * Spawns defense towers and turns what they report into events. Spawn takes a tower from the
 * table, configures it, puts it on its slot and then logs it. Damage that leaves no health leads
 * from TookDamage into TowerDestroyed, which tells the slot, marks the tower for recycling and
 * logs the end.
 */
#include "sim/managers/DefenseTowerManager.h"

#include "sim/entities/TowerSlot.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

DefenseTowerManager::DefenseTowerManager(SimWorld& world)
    : Table(world.EntityTables.Table<DefenseTower>()), _world(world)
{
    Table.Populate([this](std::deque<DefenseTower>& pool) { pool.emplace_back().AddListener(*this); });
}

DefenseTower* DefenseTowerManager::Spawn(const DefenseTower::Config& config, SimPlayer& owner)
{
    DefenseTower* tower = Table.TryCreateNew();
    if (!tower)
        return nullptr;
    tower->Configure(config, owner, _world);
    // The slot gets the same Ref that TowerDestroyed later hands to LoseTower.
    config.Slot->PlaceDefenseTower(tower->Ref);
    _world.Events.Add(DefenseTowerSpawnedEvent(*tower));
    return tower;
}

void DefenseTowerManager::TowerFinishedConstruction(DefenseTower& tower)
{
    _world.Events.Add(DefenseTowerFinishedConstructionEvent(tower));
}

void DefenseTowerManager::TookDamage(DefenseTower& tower, const Damage& amount, int remainingHealth)
{
    _world.Events.Add(DefenseTowerHealthChangedEvent(tower, amount, remainingHealth));
    // The health event is already in the log, so the blow comes before the destruction it causes.
    if (remainingHealth <= 0)
        TowerDestroyed(tower, false);
}

void DefenseTowerManager::MaxHealthChanged(DefenseTower& tower, int newMaxHealth)
{
    _world.Events.Add(DefenseTowerMaxHealthChangedEvent(tower, newMaxHealth));
}

void DefenseTowerManager::TowerDestroyed(DefenseTower& tower, bool soldTower)
{
    tower.Slot().LoseTower(tower.Ref, soldTower);
    // The destruction is logged only by a call that manages to mark the tower, whereas LoseTower
    // above runs in either case.
    if (Table.TryMarkForRecycle(tower.Ref))
        _world.Events.Add(DefenseTowerDestroyedEvent(tower));
}

void DefenseTowerManager::AbilityUsed(DefenseTower& tower, const DefenseTowerAbility& ability,
                                      FixedVector2 targetPosition)
{
    _world.Events.Add(DefenseTowerUsedAbilityEvent(tower, &ability, targetPosition));
}

void DefenseTowerManager::UpgradeResearched(DefenseTower& tower, int newRank, const DefenseTowerUpgradeLevelDI& upgrade)
{
    _world.Events.Add(DefenseTowerUpgradeResearchedEvent(tower, newRank, &upgrade));
}

} // namespace QvSim

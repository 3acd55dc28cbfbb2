/*
 * Spawns slug towers and turns what they report into events. SpawnTower places a tower on a free
 * slot and brings it up to the upgrades its owner already has. When damage leaves no health,
 * TookDamage hands over to TowerDestroyed, which tells the slot and marks the tower for recycling.
 */
#include "sim/managers/SlugTowerManager.h"

#include "sim/entities/TowerSlot.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

SlugTowerManager::SlugTowerManager(SimWorld& world) : Table(world.EntityTables.Table<UnitTower>()), _world(world)
{
    Table.Populate([this](auto& pool) { pool.emplace_back().AddListener(*this); });
}

UnitTower* SlugTowerManager::SpawnTower(const UnitTower::Config& config)
{
    // Checked before the table is asked, so a refused tower uses up no entry. The caller gets null
    // here as well as for a full table.
    if (config.Slot->HasTower())
        return nullptr;
    UnitTower* tower = Table.TryCreateNew();
    if (!tower)
        return nullptr;
    tower->Configure(config);
    config.Slot->PlaceSlugTower(tower->Ref);
    _world.Events.Add(SlugTowerSpawnedEvent(*tower));
    // An owner with 2 levels upgraded has the first two applied here in turn; one without progress
    // for this slug has none. The spawn is logged already, so whatever the upgrades report comes
    // after it.
    if (const SlugKindProgress* progress = config.Owner->TryGetProgress(*config.SlugData))
        for (int rank = 0; rank < progress->Upgrades.NumLevelsUpgraded; ++rank)
            tower->Upgrades.ApplyNextUpgrade();
    return tower;
}

void SlugTowerManager::TowerFinishedConstruction(UnitTower& tower)
{
    _world.Events.Add(SlugTowerFinishedConstructionEvent(tower));
}

void SlugTowerManager::TookDamage(UnitTower& tower, const Damage& amount, int remainingHealth)
{
    _world.Events.Add(SlugTowerHealthChangedEvent(tower, amount, remainingHealth));
    if (remainingHealth <= 0)
        TowerDestroyed(tower, false);
}

void SlugTowerManager::TowerDestroyed(UnitTower& tower, bool soldTower)
{
    tower.Slot().LoseTower(tower.Ref, soldTower);
    // Only a successful marking logs the destruction, while the slot is told in either case.
    if (Table.TryMarkForRecycle(tower.Ref))
        _world.Events.Add(SlugTowerDestroyedEvent(tower));
}

void SlugTowerManager::TrainedUnits(UnitTower& tower, int numTrained)
{
    _world.Events.Add(SlugTowerSlugsTrainedEvent(tower, numTrained));
}

void SlugTowerManager::StartedTrainingSlugs(UnitTower& tower, int numTraining, int numQueued)
{
    _world.Events.Add(SlugTowerSlugsStartedTrainingEvent(tower, numTraining, numQueued));
}

void SlugTowerManager::QueuedTrainingSlugs(UnitTower& tower, int numQueued)
{
    _world.Events.Add(SlugTowerSlugsQueuedEvent(tower, numQueued));
}

void SlugTowerManager::UpgradeResearched(UnitTower& tower, int newRank, const SlugAgentUpgradeLevelDI& upgrade)
{
    _world.Events.Add(TowerUpgradeResearchedEvent(tower, newRank, &upgrade));
}

} // namespace QvSim

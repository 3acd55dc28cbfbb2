#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/UnitTower.h"

namespace QvSim
{

class SimWorld;

// Builds and removes slug towers and tells the event log what happens to them.
class SlugTowerManager final : public ITowerListener
{
public:
    explicit SlugTowerManager(SimWorld& world);

    EntityTable<UnitTower>& Table;
    // At the rank that the owner has researched for the slug kind. None when the slot or the table is taken.
    UnitTower* SpawnTower(const UnitTower::Config& config);

    void TowerFinishedConstruction(UnitTower& tower) override;
    void TookDamage(UnitTower& tower, const Damage& amount, int remainingHealth) override;
    void TowerDestroyed(UnitTower& tower, bool soldTower) override;
    void TrainedUnits(UnitTower& tower, int numTrained) override;
    void StartedTrainingSlugs(UnitTower& tower, int numTraining, int numQueued) override;
    void QueuedTrainingSlugs(UnitTower& tower, int numQueued) override;
    void UpgradeResearched(UnitTower& tower, int newRank, const SlugAgentUpgradeLevelDI& upgrade) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

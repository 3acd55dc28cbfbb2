/*
 * Spawns defense towers for players and listens to them, so that their building, damage, upgrades,
 * abilities and end reach the event log.
 */
#pragma once
#include "sim/entities/DefenseTower.h"
#include "sim/entities/EntityTable.h"

namespace QvSim
{

class DefenseTowerManager final : public IDefenseTowerListener
{
public:
    explicit DefenseTowerManager(SimWorld& world);

    // Belongs to the world's entity tables, so the manager must not outlive them.
    EntityTable<DefenseTower>& Table;
    DefenseTower* Spawn(const DefenseTower::Config& config, SimPlayer& owner); // none when the table is full

    void TowerFinishedConstruction(DefenseTower& tower) override;
    void TookDamage(DefenseTower& tower, const Damage& amount, int remainingHealth) override;
    void MaxHealthChanged(DefenseTower& tower, int newMaxHealth) override;
    // Also called by TookDamage, with soldTower false, when no health remains.
    void TowerDestroyed(DefenseTower& tower, bool soldTower) override;
    void AbilityUsed(DefenseTower& tower, const DefenseTowerAbility& ability, FixedVector2 targetPosition) override;
    void UpgradeResearched(DefenseTower& tower, int newRank, const DefenseTowerUpgradeLevelDI& upgrade) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

#pragma once
#include "sim/components/DefenseTowerAbility.h"
#include "sim/components/DefenseTowerUpgrades.h"
#include "sim/components/Destructible.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"

namespace QvSim
{

class DefenseTower;
class TowerSlot;

class IDefenseTowerListener
{
public:
    virtual ~IDefenseTowerListener() = default;
    virtual void TowerFinishedConstruction(DefenseTower& tower) = 0;
    virtual void TookDamage(DefenseTower& tower, const Damage& amount, int remainingHealth) = 0;
    virtual void MaxHealthChanged(DefenseTower& tower, int newMaxHealth) = 0;
    virtual void TowerDestroyed(DefenseTower& tower, bool soldTower) = 0;
    virtual void AbilityUsed(DefenseTower& tower, const DefenseTowerAbility& ability, FixedVector2 targetPosition) = 0;
    virtual void UpgradeResearched(DefenseTower& tower, int newRank, const DefenseTowerUpgradeLevelDI& upgrade) = 0;
};

// Stands on a slot and shoots at enemy slugs, once it is built.
class DefenseTower final : public ListenableEntity<IDefenseTowerListener>, public IDestructibleEntity
{
public:
    static constexpr std::uint16_t TypeId = 21;
    static constexpr int PoolSize = 64;

    struct Config {
        const ISimBuildingInstanceData* TowerData = nullptr;
        TowerSlot* Slot = nullptr;

        using State = StateOf<&Config::TowerData, &Config::Slot>;
    };

    DefenseTower();
    void Configure(const Config& config, SimPlayer& owner, SimWorld& world);
    void Update(Fixed deltaSeconds);

    void ApplyNextUpgrade(); // nothing when all are reached
    void TakeDamage(Damage damage);
    void Destroy(); // sold

    const ISimBuildingInstanceData& TowerData() const { return *_config.TowerData; }
    const std::string& ResId() const;
    TowerSlot& Slot() const { return *_config.Slot; }

    DefenseTowerUpgrades Upgrades;
    DefenseTowerAbility Ability;
    TimedOperation ConstructionOperation;

    OwnerInfo Owner() const override { return _owner; }
    IDestructibleEntity* AsDestructible() override { return this; }

private:
    Config _config;
    OwnerInfo _owner;

public:
    using State = StateAfter<IDestructibleEntity, &DefenseTower::Upgrades, &DefenseTower::Ability,
                             &DefenseTower::ConstructionOperation, &DefenseTower::_config, &DefenseTower::_owner>;
};

} // namespace QvSim

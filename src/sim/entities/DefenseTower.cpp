#include "sim/entities/DefenseTower.h"

#include "sim/entities/TowerSlot.h"
#include "sim/kinds/ISimBuildingInstanceData.h"

namespace QvSim
{

DefenseTower::DefenseTower()
{
    Body.OnHealthChanged = [this](const Damage& received, int newHealth) {
        Notify(&IDefenseTowerListener::TookDamage, *this, received, newHealth);
    };
    Body.OnMaxHealthChanged = [this](int newMaxHealth) {
        Notify(&IDefenseTowerListener::MaxHealthChanged, *this, newMaxHealth);
    };
}

void DefenseTower::Configure(const Config& config, SimPlayer& owner, SimWorld& world)
{
    _config = config;
    _owner = OwnerInfo(&owner);
    Position = config.Slot->Position;

    const ISimBuildingInstanceData& kind = *config.TowerData;
    CollisionRadius = kind.CollisionRadius;
    Body.Configure(kind.SelfStats.MaxHealth.CombinedValue());
    Upgrades.Configure(kind);
    Ability.Configure(kind.Abilities.empty() ? nullptr : &kind.Abilities.front(), *this, world);
    ConstructionOperation.Start(kind.TowerBuildTimeSeconds,
                                [this] { Notify(&IDefenseTowerListener::TowerFinishedConstruction, *this); });
}

void DefenseTower::Update(Fixed deltaSeconds)
{
    if (!ConstructionOperation.IsComplete)
        ConstructionOperation.Update(deltaSeconds);
    else if (const BaseEntity* target = Ability.Update(deltaSeconds))
        Notify(&IDefenseTowerListener::AbilityUsed, *this, Ability, target->Position);
}

void DefenseTower::ApplyNextUpgrade()
{
    const DefenseTowerUpgradeLevelDI* upgrade = Upgrades.ApplyNextUpgrade();
    if (!upgrade)
        return;
    Notify(&IDefenseTowerListener::UpgradeResearched, *this, Upgrades.NumLevelsUpgraded, *upgrade);
    Body.SetNewMaxHealth(Upgrades.Stats.MaxHealth.CombinedValue());
}

void DefenseTower::TakeDamage(Damage damage)
{
    damage.ApplyDefense(Upgrades.Stats.Defense.CombinedValue());
    Body.ReceiveDamage(damage);
}

void DefenseTower::Destroy()
{
    Notify(&IDefenseTowerListener::TowerDestroyed, *this, true);
}

const std::string& DefenseTower::ResId() const
{
    return TowerData().ResourceId;
}

} // namespace QvSim

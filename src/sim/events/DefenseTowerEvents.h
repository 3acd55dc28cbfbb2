#pragma once
#include "data/Damage.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

class DefenseTower;
class DefenseTowerAbility;
struct DefenseTowerUpgradeLevelDI;

struct DefenseTowerEvent : SimEvent {
    DefenseTowerEvent(SimEventType type, const DefenseTower& tower) : SimEvent{type}, Tower(&tower) {}
    const DefenseTower* Tower;
};

struct DefenseTowerSpawnedEvent : DefenseTowerEvent {
    explicit DefenseTowerSpawnedEvent(const DefenseTower& tower)
        : DefenseTowerEvent(SimEventType::DefenseTowerSpawned, tower)
    {
    }
};

struct DefenseTowerFinishedConstructionEvent : DefenseTowerEvent {
    explicit DefenseTowerFinishedConstructionEvent(const DefenseTower& tower)
        : DefenseTowerEvent(SimEventType::DefenseTowerFinishedConstruction, tower)
    {
    }
};

// Sold ones too.
struct DefenseTowerDestroyedEvent : DefenseTowerEvent {
    explicit DefenseTowerDestroyedEvent(const DefenseTower& tower)
        : DefenseTowerEvent(SimEventType::DefenseTowerDestroyed, tower)
    {
    }
};

struct DefenseTowerUpgradeResearchedEvent : DefenseTowerEvent {
    DefenseTowerUpgradeResearchedEvent(const DefenseTower& tower, int newRank,
                                       const DefenseTowerUpgradeLevelDI& upgrade)
        : DefenseTowerEvent(SimEventType::DefenseTowerUpgradeResearched, tower), NewRank(newRank), Upgrade(&upgrade)
    {
    }
    int NewRank;
    const DefenseTowerUpgradeLevelDI* Upgrade;
};

struct DefenseTowerHealthChangedEvent : DefenseTowerEvent {
    DefenseTowerHealthChangedEvent(const DefenseTower& tower, const Damage& amount, int remainingHealth)
        : DefenseTowerEvent(SimEventType::DefenseTowerHealthChanged, tower),
          Amount(amount),
          RemainingHealth(remainingHealth)
    {
    }
    Damage Amount;
    int RemainingHealth;
};

struct DefenseTowerMaxHealthChangedEvent : DefenseTowerEvent {
    DefenseTowerMaxHealthChangedEvent(const DefenseTower& tower, int newMaxHealth)
        : DefenseTowerEvent(SimEventType::DefenseTowerMaxHealthChanged, tower), NewMaxHealth(newMaxHealth)
    {
    }
    int NewMaxHealth;
};

struct DefenseTowerUsedAbilityEvent : DefenseTowerEvent {
    DefenseTowerUsedAbilityEvent(const DefenseTower& tower, const DefenseTowerAbility& ability,
                                 FixedVector2 targetPosition)
        : DefenseTowerEvent(SimEventType::DefenseTowerUsedAbility, tower),
          Ability(&ability),
          TargetPosition(targetPosition)
    {
    }
    const DefenseTowerAbility* Ability;
    FixedVector2 TargetPosition;
};

} // namespace QvSim

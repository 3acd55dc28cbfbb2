#pragma once
#include "base/FixedVector2.h"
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

struct DefenseTowerSpawnedEvent : EventOf<SimEventType::DefenseTowerSpawned, DefenseTowerEvent> {
};
struct DefenseTowerFinishedConstructionEvent
    : EventOf<SimEventType::DefenseTowerFinishedConstruction, DefenseTowerEvent> {
};
// Sold ones too.
struct DefenseTowerDestroyedEvent : EventOf<SimEventType::DefenseTowerDestroyed, DefenseTowerEvent> {
};
struct DefenseTowerUpgradeResearchedEvent : EventOf<SimEventType::DefenseTowerUpgradeResearched, DefenseTowerEvent> {
    int NewRank;
    const DefenseTowerUpgradeLevelDI* Upgrade;
};
struct DefenseTowerHealthChangedEvent : EventOf<SimEventType::DefenseTowerHealthChanged, DefenseTowerEvent> {
    Damage Amount;
    int RemainingHealth;
};
struct DefenseTowerMaxHealthChangedEvent : EventOf<SimEventType::DefenseTowerMaxHealthChanged, DefenseTowerEvent> {
    int NewMaxHealth;
};
struct DefenseTowerUsedAbilityEvent : EventOf<SimEventType::DefenseTowerUsedAbility, DefenseTowerEvent> {
    const DefenseTowerAbility* Ability;
    FixedVector2 TargetPosition;
};

} // namespace QvSim

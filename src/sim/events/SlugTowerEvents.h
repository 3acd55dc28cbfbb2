#pragma once
#include "data/Damage.h"
#include "sim/events/SimEvent.h"

namespace QvSim
{

class UnitTower;
struct SlugAgentUpgradeLevelDI;

struct SlugTowerEvent : SimEvent {
    SlugTowerEvent(SimEventType type, const UnitTower& tower) : SimEvent{type}, Tower(&tower) {}
    const UnitTower* Tower;
};

struct SlugTowerSpawnedEvent : EventOf<SimEventType::SlugTowerSpawned, SlugTowerEvent> {
};
struct SlugTowerFinishedConstructionEvent : EventOf<SimEventType::SlugTowerFinishedConstruction, SlugTowerEvent> {
};
// Sold ones too.
struct SlugTowerDestroyedEvent : EventOf<SimEventType::SlugTowerDestroyed, SlugTowerEvent> {
};
struct SlugTowerHealthChangedEvent : EventOf<SimEventType::SlugTowerTookDamage, SlugTowerEvent> {
    QvSim::Damage Damage;
    int NewHealth;
};
struct TowerUpgradeResearchedEvent : EventOf<SimEventType::SlugTowerUpgradeResearched, SlugTowerEvent> {
    int NewRank;
    const SlugAgentUpgradeLevelDI* Upgrade;
};
struct SlugTowerSlugsTrainedEvent : EventOf<SimEventType::SlugTowerSlugsTrained, SlugTowerEvent> {
    int NumTrained;
};
struct SlugTowerSlugsQueuedEvent : EventOf<SimEventType::SlugTowerSlugsQueued, SlugTowerEvent> {
    int NumQueued; // behind the batch in training
};
struct SlugTowerSlugsStartedTrainingEvent : EventOf<SimEventType::SlugTowerSlugsStartedTraining, SlugTowerEvent> {
    int NumTraining;
    int NumQueued;
};

} // namespace QvSim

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

struct SlugTowerSpawnedEvent : SlugTowerEvent {
    explicit SlugTowerSpawnedEvent(const UnitTower& tower) : SlugTowerEvent(SimEventType::SlugTowerSpawned, tower) {}
};

struct SlugTowerFinishedConstructionEvent : SlugTowerEvent {
    explicit SlugTowerFinishedConstructionEvent(const UnitTower& tower)
        : SlugTowerEvent(SimEventType::SlugTowerFinishedConstruction, tower)
    {
    }
};

// Sold ones too.
struct SlugTowerDestroyedEvent : SlugTowerEvent {
    explicit SlugTowerDestroyedEvent(const UnitTower& tower) : SlugTowerEvent(SimEventType::SlugTowerDestroyed, tower)
    {
    }
};

struct SlugTowerHealthChangedEvent : SlugTowerEvent {
    SlugTowerHealthChangedEvent(const UnitTower& tower, const QvSim::Damage& damage, int newHealth)
        : SlugTowerEvent(SimEventType::SlugTowerTookDamage, tower), Damage(damage), NewHealth(newHealth)
    {
    }
    QvSim::Damage Damage;
    int NewHealth;
};

struct TowerUpgradeResearchedEvent : SlugTowerEvent {
    TowerUpgradeResearchedEvent(const UnitTower& tower, int newRank, const SlugAgentUpgradeLevelDI& upgrade)
        : SlugTowerEvent(SimEventType::SlugTowerUpgradeResearched, tower), NewRank(newRank), Upgrade(&upgrade)
    {
    }
    int NewRank;
    const SlugAgentUpgradeLevelDI* Upgrade;
};

struct SlugTowerSlugsTrainedEvent : SlugTowerEvent {
    SlugTowerSlugsTrainedEvent(const UnitTower& tower, int numTrained)
        : SlugTowerEvent(SimEventType::SlugTowerSlugsTrained, tower), NumTrained(numTrained)
    {
    }
    int NumTrained;
};

struct SlugTowerSlugsQueuedEvent : SlugTowerEvent {
    SlugTowerSlugsQueuedEvent(const UnitTower& tower, int numQueued)
        : SlugTowerEvent(SimEventType::SlugTowerSlugsQueued, tower), NumQueued(numQueued)
    {
    }
    int NumQueued; // behind the batch in training
};

struct SlugTowerSlugsStartedTrainingEvent : SlugTowerEvent {
    SlugTowerSlugsStartedTrainingEvent(const UnitTower& tower, int numTraining, int numQueued)
        : SlugTowerEvent(SimEventType::SlugTowerSlugsStartedTraining, tower),
          NumTraining(numTraining),
          NumQueued(numQueued)
    {
    }
    int NumTraining;
    int NumQueued;
};

} // namespace QvSim

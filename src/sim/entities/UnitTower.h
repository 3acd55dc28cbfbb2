#pragma once
#include "data/Damage.h"
#include "sim/components/Destructible.h"
#include "sim/components/UnitUpgrades.h"
#include "sim/entities/BaseEntity.h"
#include "sim/players/PlayerNumber.h"
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

class TowerSlot;
class UnitTower;

class ITowerListener
{
public:
    virtual ~ITowerListener() = default;
    virtual void TowerFinishedConstruction(UnitTower& tower) = 0;
    virtual void TookDamage(UnitTower& tower, const Damage& amount, int remainingHealth) = 0;
    virtual void TowerDestroyed(UnitTower& tower, bool soldTower) = 0;
    virtual void TrainedUnits(UnitTower& tower, int numTrained) = 0;
    virtual void StartedTrainingSlugs(UnitTower& tower, int numTraining, int numQueued) = 0;
    virtual void QueuedTrainingSlugs(UnitTower& tower, int numQueued) = 0;
    virtual void UpgradeResearched(UnitTower& tower, int newRank, const SlugAgentUpgradeLevelDI& upgrade) = 0;
};

// Trains one batch of slugs after the other. Each order is paid for by whoever gives it.
class TrainingQueue
{
public:
    std::function<void()> OnTrainingStarted;
    std::function<void()> OnTrainingComplete;

    void Configure(const ISimSlugInstanceData& kind);
    void Update(Fixed deltaSeconds);
    bool TryQueue(); // one more batch; it starts at once when nothing is trained
    void StartNextQueuedItem();

    int NumQueued = 0; // behind the one in training
    int MaxQueueSize = 0;
    bool IsTraining = false;
    bool HasRoom() const { return NumQueued < MaxQueueSize; }
    Fixed SecondsRemaining() const { return _timer.SecondsRemaining; }

private:
    SingleTimer _timer;

public:
    using State = StateOf<&TrainingQueue::NumQueued, &TrainingQueue::IsTraining, &TrainingQueue::_timer>;
};

// A slug tower: trains slugs of one kind into its owner's pen, and makes the owner's steady training faster.
class UnitTower final : public ListenableEntity<ITowerListener>, public IDestructibleEntity
{
public:
    static constexpr std::uint16_t TypeId = 20;
    static constexpr int PoolSize = 32;

    struct Config {
        SimPlayer* Owner = nullptr;
        const ISimSlugInstanceData* SlugData = nullptr;
        TowerSlot* Slot = nullptr;

        using State = StateOf<&Config::Owner, &Config::SlugData, &Config::Slot>;
    };

    UnitTower();
    void Configure(const Config& config);
    void Update(Fixed deltaSeconds);

    bool CanQueueSlugToTrain() const { return ConstructionOperation.IsComplete && Queue.HasRoom(); }
    bool TryQueueSlugToTrain();
    void Destroy(); // sold

    OwnerInfo Owner() const override { return OwnerInfo(_config.Owner); }
    IDestructibleEntity* AsDestructible() override { return this; }
    const std::string& ResId() const;
    QvSim::PlayerNumber PlayerNumber() const;
    TowerSlot& Slot() const { return *_config.Slot; }
    const ISimSlugInstanceData& SlugData() const { return *_config.SlugData; }

    UnitUpgrades Upgrades;
    TrainingQueue Queue;
    TimedOperation ConstructionOperation;

private:
    void PutBatchIntoPen();

    Config _config;

public:
    using State = StateAfter<IDestructibleEntity, &UnitTower::Upgrades, &UnitTower::Queue,
                             &UnitTower::ConstructionOperation, &UnitTower::_config>;
};

} // namespace QvSim

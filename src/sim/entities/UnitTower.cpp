#include "sim/entities/UnitTower.h"

#include "sim/entities/TowerSlot.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/SimPlayer.h"

namespace QvSim
{

void TrainingQueue::Configure(const ISimSlugInstanceData& kind)
{
    _timer = SingleTimer(kind.BuildTime);
    NumQueued = 0;
    MaxQueueSize = kind.MaxTrained;
    IsTraining = false;
}

void TrainingQueue::Update(Fixed deltaSeconds)
{
    if (!IsTraining || !_timer.Tick(deltaSeconds))
        return;
    OnTrainingComplete();
    StartNextQueuedItem();
}

bool TrainingQueue::TryQueue()
{
    if (!HasRoom())
        return false;
    ++NumQueued;
    if (!IsTraining)
        StartNextQueuedItem();
    return true;
}

void TrainingQueue::StartNextQueuedItem()
{
    IsTraining = NumQueued > 0;
    if (!IsTraining)
        return;
    --NumQueued;
    _timer.Reset();
    OnTrainingStarted();
}

UnitTower::UnitTower()
{
    CollisionRadius = Fixed::Ratio(1, 2);
    Body.OnHealthChanged = [this](const Damage& damage, int newHealth) {
        Notify(&ITowerListener::TookDamage, *this, damage, newHealth);
    };
    Upgrades.OnUpgradeApplied = [this](int newRank, const SlugAgentUpgradeLevelDI& upgrade) {
        Notify(&ITowerListener::UpgradeResearched, *this, newRank, upgrade);
    };
    Queue.OnTrainingStarted = [this] {
        Notify(&ITowerListener::StartedTrainingSlugs, *this, SlugData().BuildAmount, Queue.NumQueued);
    };
    Queue.OnTrainingComplete = [this] { PutBatchIntoPen(); };
}

void UnitTower::Configure(const Config& config)
{
    _config = config;
    Body.Configure(SlugData().TowerMaxHealth);
    Position = Slot().Position;
    Upgrades.Configure(SlugData());
    Queue.Configure(SlugData());
    ConstructionOperation.Start(SlugData().TowerBuildTimeSeconds,
                                [this] { Notify(&ITowerListener::TowerFinishedConstruction, *this); });
}

void UnitTower::Update(Fixed deltaSeconds)
{
    Queue.Update(deltaSeconds);
    ConstructionOperation.Update(deltaSeconds);
}

bool UnitTower::TryQueueSlugToTrain()
{
    const bool hasToWait = Queue.IsTraining;
    if (!ConstructionOperation.IsComplete || !Queue.TryQueue())
        return false;
    if (hasToWait)
        Notify(&ITowerListener::QueuedTrainingSlugs, *this, Queue.NumQueued);
    return true;
}

void UnitTower::PutBatchIntoPen()
{
    const int amount = SlugData().BuildAmount;
    _config.Owner->SlugPen.Add(SlugData(), Upgrades.Stats, Upgrades.NumLevelsUpgraded, amount);
    Notify(&ITowerListener::TrainedUnits, *this, amount);
}

void UnitTower::Destroy()
{
    Notify(&ITowerListener::TowerDestroyed, *this, true);
}

const std::string& UnitTower::ResId() const
{
    return SlugData().ResourceId;
}

QvSim::PlayerNumber UnitTower::PlayerNumber() const
{
    return _config.Owner->PlayerNumber;
}

} // namespace QvSim

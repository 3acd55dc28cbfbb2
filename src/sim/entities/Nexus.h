#pragma once
#include "sim/components/Destructible.h"
#include "sim/components/UpgradeProgress.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

class Nexus;

class INexusListener
{
public:
    virtual ~INexusListener() = default;
    virtual void TookDamage(Nexus& nexus, const Damage& damage, int newTotal) = 0;
    virtual void ReceivedResources(Nexus& nexus, int amount) = 0;
    virtual void UpgradeResourceResearched(Nexus& nexus, int rank) = 0;
};

struct NexusUpgradeLevel {
    int Cost = 0;
    int Rank = 0;
};

// How much more a nexus earns.
class NexusUpgrades : public UpgradeProgress<NexusUpgradeLevel>
{
public:
    static constexpr Level AllLevels[] = {{20, 1}, {40, 2}, {80, 3}};

    NexusUpgrades() { StartOver(AllLevels); }
};

// A team's base: it pays an income to every player of the team, and the battle is fought for it.
class Nexus final : public ListenableEntity<INexusListener>, public IDestructibleEntity
{
public:
    static constexpr std::uint16_t TypeId = 1;
    static constexpr int PoolSize = 32;

    struct Config {
        SimPlayer* Owner = nullptr;
        int Health = 0;
    };

    Nexus();
    void Configure(const Config& config, FixedVector2 position);
    void Update(Fixed deltaSeconds);
    void DepositResources(int amount); // what workers bring in

    NexusUpgrades Upgrades;
    void ApplyNextUpgrade(); // nothing when all are reached
    void ApplyUpgrade(int rank);
    int ResourcesPerPeriod() const;
    static constexpr int ResourcesUpgradeCost = NexusUpgrades::AllLevels[0].Cost; // of the first; each has its own

    OwnerInfo Owner() const override { return OwnerInfo(_owner); }
    IDestructibleEntity* AsDestructible() override { return this; }

private:
    SimPlayer* _owner = nullptr;
    RepeatingTimer _timerExtract;

public:
    using State = StateAfter<IDestructibleEntity, &Nexus::Upgrades, &Nexus::_owner, &Nexus::_timerExtract>;
};

} // namespace QvSim

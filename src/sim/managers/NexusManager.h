#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/Nexus.h"

namespace QvSim
{

class SimWorld;

class NexusManager final : public INexusListener
{
public:
    explicit NexusManager(SimWorld& world);

    EntityTable<Nexus>& Table;
    Nexus* SpawnNexus(const Nexus::Config& config, FixedVector2 position); // none when the table is full

    void TookDamage(Nexus& nexus, const Damage& damage, int newTotal) override;
    void ReceivedResources(Nexus& nexus, int amount) override; // every player of the team gets the whole amount
    void UpgradeResourceResearched(Nexus& nexus, int rank) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

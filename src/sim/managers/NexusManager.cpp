/*
 * Spawns nexuses, logs damage, upgrades and destruction, and passes the resources that a nexus
 * receives on to its owner's team.
 */
#include "sim/managers/NexusManager.h"

#include "sim/events/NexusEvents.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

NexusManager::NexusManager(SimWorld& world) : Table(world.EntityTables.Table<Nexus>()), _world(world)
{
    Table.Populate([this](auto& pool) { pool.emplace_back().AddListener(*this); });
}

Nexus* NexusManager::SpawnNexus(const Nexus::Config& config, FixedVector2 position)
{
    Nexus* nexus = Table.TryCreateNew();
    if (!nexus)
        return nullptr;
    nexus->Configure(config, position);
    _world.Events.Add(NexusSpawnedEvent(*nexus));
    return nexus;
}

void NexusManager::TookDamage(Nexus& nexus, const Damage& damage, int newTotal)
{
    _world.Events.Add(NexusTookDamageEvent(nexus, damage, newTotal));
    // The order of the conditions matters: the marking has an effect, so it may be tried only when
    // no health is left. Its success then decides whether the destruction is logged.
    if (newTotal <= 0 && Table.TryMarkForRecycle(nexus.Ref))
        _world.Events.Add(NexusDestroyedEvent(nexus));
}

void NexusManager::ReceivedResources(Nexus& nexus, int amount)
{
    // An amount of 10 with two players on the team gives 10 to both, not 5; no event is added
    // here.
    for (SimPlayer* player : nexus.Owner().GetTeamOwner().CurrentPlayers)
        player->ReceiveEnergy(amount);
}

void NexusManager::UpgradeResourceResearched(Nexus& nexus, int rank)
{
    _world.Events.Add(NexusUpgradeResourceResearchedEvent(nexus, rank));
}

} // namespace QvSim

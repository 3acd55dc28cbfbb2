/*
 * Spawns Gorvalds, logs what they do and brings fallen ones back. A death runs from TookDamage to
 * GorvaldDespawned, which queues a respawn but leaves the body in the table until
 * ReadyToDespawnOnDeath. Update counts the queue down and puts successors into the table.
 */
#include "sim/managers/GorvaldManager.h"

#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
constexpr int RespawnDurationSeconds = 10;
}

GorvaldManager::GorvaldManager(SimWorld& world) : Table(world.EntityTables.Table<Gorvald>()), _world(world)
{
    Table.Populate(
        [this](std::deque<Gorvald>& pool) { pool.emplace_back(*_world.Managers.GorvaldAreas).AddListener(*this); });
    // Makes room for one waiting respawn per pooled Gorvald, so that up to this number the list
    // does not reallocate.
    _respawns.reserve(Gorvald::PoolSize);
}

Gorvald* GorvaldManager::SpawnGorvald(const Gorvald::Config& config)
{
    Gorvald* gorvald = Table.TryCreateNew();
    if (!gorvald)
        return nullptr;
    gorvald->Configure(config);
    _world.Events.Add(GorvaldSpawnedEvent(*gorvald));
    return gorvald;
}

void GorvaldManager::GorvaldDespawned(Gorvald& gorvald, GorvaldDespawnConfig config, bool autoRespawn)
{
    _world.Events.Add(GorvaldDespawnedEvent(gorvald, config));
    // Only one that teleports away is marked at once; one destroyed in battle keeps its entry for
    // now.
    if (config.DisappearStyle == GorvaldDespawnConfig::Style::TeleportAway)
        Table.TryMarkForRecycle(gorvald.Ref);
    // The queue holds its own copy of the config, so the successor does not depend on the old
    // entry, which may be recycled before the timer ends.
    if (autoRespawn)
        _respawns.push_back({SingleTimer(RespawnDurationSeconds), gorvald.Configuration()});
}

void GorvaldManager::UseAbility(Gorvald& gorvald, const GorvaldAbility& ability)
{
    _world.Events.Add(GorvaldAbilityUsedEvent(gorvald, &ability));
}

void GorvaldManager::Update(Fixed deltaSeconds)
{
    // The index moves on only past an entry that still waits. When entry 1 of three is due,
    // erasing it moves entry 2 into its place, so i stays 1 and none is skipped.
    for (std::size_t i = 0; i < _respawns.size();) {
        if (!_respawns[i].Timer.Tick(deltaSeconds)) {
            ++i;
            continue;
        }
        if (Gorvald* gorvald = Table.TryCreateNew()) {
            gorvald->Configure(_respawns[i].Config);
            _world.Events.Add(GorvaldRespawnedEvent(*gorvald));
        }
        _respawns.erase(_respawns.begin() + i);
    }
}

void GorvaldManager::MovedToTowerSlot(Gorvald& gorvald, EntityRef slot, FixedVector2 slotPosition)
{
    _world.Events.Add(GorvaldMovedEvent(gorvald, slot.GlobalId, slotPosition));
}

void GorvaldManager::MovedToNexus(Gorvald& gorvald, FixedVector2 nexusPosition)
{
    _world.Events.Add(GorvaldMovedToNexusEvent(gorvald, nexusPosition));
}

void GorvaldManager::TookDamage(Gorvald& gorvald, const Damage& amount, int remainingHealth)
{
    _world.Events.Add(GorvaldHealthChangedEvent(gorvald, amount, remainingHealth));
    if (remainingHealth <= 0)
        GorvaldDespawned(gorvald, {GorvaldDespawnConfig::Style::DestroyedInBattle}, true);
}

void GorvaldManager::ReadyToDespawnOnDeath(Gorvald& gorvald)
{
    Table.TryMarkForRecycle(gorvald.Ref);
}

} // namespace QvSim

/*
 * Takes tower slots from the world's table and, as their listener, turns captures and releases
 * into events.
 */
#include "sim/managers/BuildSlotManager.h"

#include "sim/events/BuildSlotEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

BuildSlotManager::BuildSlotManager(SimWorld& world) : Table(world.EntityTables.Table<TowerSlot>()), _world(world)
{
    // Each call of the lambda adds one slot and attaches this manager to it, so Spawn need not do
    // so.
    Table.Populate([this](auto& pool) { pool.emplace_back().AddListener(*this); });
}

TowerSlot* BuildSlotManager::Spawn(const TowerSlot::Config& config)
{
    TowerSlot* slot = Table.TryCreateNew();
    if (slot)
        slot->Configure(config);
    return slot;
}

void BuildSlotManager::Captured(TowerSlot& slot, SimTeam& newOwner)
{
    _world.Events.Add(BuildSlotCapturedEvent(slot, &newOwner));
}

void BuildSlotManager::Released(TowerSlot& slot)
{
    _world.Events.Add(BuildSlotReleasedEvent(slot));
}

} // namespace QvSim

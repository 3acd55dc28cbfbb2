#include "sim/managers/BuildSlotManager.h"

#include "sim/events/BuildSlotEvents.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace QvSim
{

BuildSlotManager::BuildSlotManager(SimWorld& world) : Table(world.EntityTables.Table<TowerSlot>()), _world(world)
{
    Table.Populate([this](auto& pool) { pool.emplace_back().AddListener(*this); });
}

TowerSlot* BuildSlotManager::Spawn(const TowerSlot::Config& config)
{
    TowerSlot* slot = Table.TryCreateNew();
    if (slot)
        slot->Configure(config);
    return slot;
}

void BuildSlotManager::CacheConfigForMultiplayer(const TowerSlot::Config& config)
{
    if (std::ranges::find(_multiplayerOnlySlots, config) == _multiplayerOnlySlots.end())
        _multiplayerOnlySlots.push_back(config);
}

std::vector<TowerSlot*> BuildSlotManager::SpawnMultiplayerOnlySlots()
{
    std::vector<TowerSlot*> spawned;
    for (const TowerSlot::Config& config : _multiplayerOnlySlots)
        if (TowerSlot* slot = Spawn(config))
            spawned.push_back(slot);
    _multiplayerOnlySlots.clear();
    return spawned;
}

void BuildSlotManager::Captured(TowerSlot& slot, SimTeam& newOwner)
{
    _world.Events.Add(BuildSlotCapturedEvent(slot, newOwner));
}

void BuildSlotManager::Released(TowerSlot& slot)
{
    _world.Events.Add(BuildSlotReleasedEvent(slot));
}

} // namespace QvSim

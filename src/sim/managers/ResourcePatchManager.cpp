/*
 * Spawns resource patches and logs when they appear, are captured or run out.
 */
#include "sim/managers/ResourcePatchManager.h"

#include "sim/events/ResourceEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

ResourcePatchManager::ResourcePatchManager(SimWorld& world)
    : Table(world.EntityTables.Table<ResourcePatch>()), _world(world)
{
    Table.Populate([&](auto& pool) { pool.emplace_back(world).AddListener(*this); });
}

ResourcePatch* ResourcePatchManager::SpawnResourcePatch(const ResourcePatch::Config& config)
{
    ResourcePatch* patch = Table.TryCreateNew();
    if (!patch)
        return nullptr;
    patch->Configure(config);
    _world.Events.Add(ResourcePatchSpawnedEvent(*patch));
    return patch;
}

void ResourcePatchManager::Exhausted(ResourcePatch& patch)
{
    // An exhausted patch is not marked for recycling here, so it keeps its place in the table.
    _world.Events.Add(ResourcePatchExhaustedEvent(patch));
}

void ResourcePatchManager::Captured(ResourcePatch& patch, SimTeam* newOwner)
{
    // newOwner goes into the event as it comes, null or not.
    _world.Events.Add(ResourcePatchCapturedEvent(patch, newOwner));
}

} // namespace QvSim

/*
 * Spawns geysers, logs when they change hands and supplies held ones with extractors. An extractor
 * is made either at once, when Captured is reported, or by the sweep over the table for geysers
 * that have an owner but no extractor.
 */
#include "sim/managers/ResourceGeyserManager.h"

#include "sim/events/ResourceEvents.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

ResourceGeyserManager::ResourceGeyserManager(SimWorld& world)
    : Table(world.EntityTables.Table<ResourceGeyser>()), _world(world)
{
    Table.Populate([&](auto& pool) { pool.emplace_back(world).AddListener(*this); });
}

ResourceGeyser* ResourceGeyserManager::Spawn(const ResourceGeyser::Config& config)
{
    ResourceGeyser* geyser = Table.TryCreateNew();
    if (!geyser)
        return nullptr;
    geyser->Configure(config);
    _world.Events.Add(ResourceGeyserSpawnedEvent(*geyser));
    return geyser;
}

void ResourceGeyserManager::CreateExtractorsForAllOwnedGeysers()
{
    for (int i = 0; i < Table.Count(); ++i)
        if (ResourceGeyser& geyser = Table[i]; !geyser.AttachedExtractor && geyser.CapturingOwner)
            CreateExtractorForOwner(geyser, *geyser.CapturingOwner);
}

void ResourceGeyserManager::CreateExtractorForOwner(ResourceGeyser& geyser, SimTeam& team)
{
    // An extractor needs a player as owner, so a team without players gets none.
    if (team.CurrentPlayers.empty())
        return;
    // The team's first player becomes the owner. The result is not looked at, so with a full
    // extractor table the geyser simply goes without.
    _world.Managers.ResourceExtractors->Spawn({
        .Owner = team.CurrentPlayers.front(),
        .Geyser = &geyser,
        .Level = 1,
        .BuildTimeSeconds = ResourceGeyser::ExtractorBuildTime,
    });
}

void ResourceGeyserManager::Captured(ResourceGeyser& geyser, SimTeam& newOwner)
{
    _world.Events.Add(ResourceGeyserCapturedEvent(geyser, &newOwner));
    // Comes after the capture event, so the log shows the capture before the extractor's spawn.
    CreateExtractorForOwner(geyser, newOwner);
}

void ResourceGeyserManager::Released(ResourceGeyser& geyser)
{
    _world.Events.Add(ResourceGeyserReleasedEvent(geyser));
}

} // namespace QvSim

/*
 * Spawns resource extractors and turns what they report into events, from the finished
 * construction through the yield to the destruction. An extractor without health left is marked
 * for recycling in the same call that logs its last damage.
 */
#include "sim/managers/ResourceExtractorManager.h"

#include "sim/events/ResourceEvents.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

ResourceExtractorManager::ResourceExtractorManager(SimWorld& world)
    : Table(world.EntityTables.Table<ResourceExtractor>()), _world(world)
{
    Table.Populate([this](auto& pool) { pool.emplace_back().AddListener(*this); });
}

ResourceExtractor* ResourceExtractorManager::Spawn(const ResourceExtractor::Config& config)
{
    ResourceExtractor* extractor = Table.TryCreateNew();
    if (!extractor)
        return nullptr;
    // Comes before the event, which is built from the extractor and so finds it configured.
    extractor->Configure(config);
    _world.Events.Add(ResourceExtractorSpawnedEvent(*extractor));
    return extractor;
}

void ResourceExtractorManager::ExtractorFinishedConstruction(ResourceExtractor& extractor)
{
    _world.Events.Add(ResourceExtractorFinishedConstructionEvent(extractor));
}

void ResourceExtractorManager::TookDamage(ResourceExtractor& extractor, const Damage& damage, int remainingHealth)
{
    _world.Events.Add(ResourceExtractorHealthChangedEvent(extractor, damage, remainingHealth));
    // With 5 health remaining nothing more happens. At 0 or below the marking is tried, and the
    // destruction is logged only if it succeeds.
    if (remainingHealth <= 0 && Table.TryMarkForRecycle(extractor.Ref))
        _world.Events.Add(ResourceExtractorDestroyedEvent(extractor));
}

void ResourceExtractorManager::GeneratedResources(ResourceExtractor& extractor, int amount, SimPlayer& forPlayer)
{
    _world.Events.Add(ResourceExtractorGeneratedResourcesEvent(extractor, amount, &forPlayer));
}

} // namespace QvSim

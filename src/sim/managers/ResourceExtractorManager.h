/*
 * Spawns resource extractors and listens to them, so that their construction, damage and yield
 * reach the event log.
 */
#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/ResourceExtractor.h"

namespace QvSim
{

class SimWorld;

class ResourceExtractorManager final : public IResourceExtractorListener
{
public:
    explicit ResourceExtractorManager(SimWorld& world);

    // Belongs to the world's entity tables, so the manager must not outlive them.
    EntityTable<ResourceExtractor>& Table;
    ResourceExtractor* Spawn(const ResourceExtractor::Config& config); // none when the table is full

    void ExtractorFinishedConstruction(ResourceExtractor& extractor) override;
    void TookDamage(ResourceExtractor& extractor, const Damage& damage, int remainingHealth) override;
    // Only logs the yield; forPlayer is credited nothing here.
    void GeneratedResources(ResourceExtractor& extractor, int amount, SimPlayer& forPlayer) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

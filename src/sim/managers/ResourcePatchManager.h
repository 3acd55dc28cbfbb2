/*
 * Spawns resource patches and listens to them, logging capture and exhaustion but not the single
 * harvests.
 */
#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/ResourcePatch.h"

namespace QvSim
{

class ResourcePatchManager final : public IResourcePatchListener
{
public:
    explicit ResourcePatchManager(SimWorld& world);

    // Belongs to the world's entity tables, so the manager must not outlive them.
    EntityTable<ResourcePatch>& Table;
    ResourcePatch* SpawnResourcePatch(const ResourcePatch::Config& config); // none when the table is full

    void Captured(ResourcePatch& patch, SimTeam* newOwner) override;
    void Harvested(ResourcePatch&, int, int) override {} // workers tell that
    void Exhausted(ResourcePatch& patch) override;

private:
    SimWorld& _world;
};

} // namespace QvSim

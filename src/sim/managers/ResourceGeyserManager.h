#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/ResourceGeyser.h"

#include <vector>

namespace QvSim
{

class ResourceGeyserManager final : public IResourceGeyserListener
{
public:
    explicit ResourceGeyserManager(SimWorld& world);

    EntityTable<ResourceGeyser>& Table;
    ResourceGeyser* Spawn(const ResourceGeyser::Config& config); // none when the table is full

    // For geysers that are held when the battle starts, or when they come into it. Does nothing for those that have
    // one.
    void CreateExtractorsForAllOwnedGeysers();

    // Geysers that are held back until a second player comes in by network. Equal ones are held once.
    void CacheConfigForMultiplayer(const ResourceGeyser::Config& config);
    std::vector<ResourceGeyser*> SpawnMultiplayerOnlyGeysers();
    void ForceClearMultiplayerGeyserConfig() { _multiplayerGeysers.clear(); }

    void Captured(ResourceGeyser& geyser, SimTeam& newOwner) override; // gives the new owner an extractor
    void Released(ResourceGeyser& geyser) override;

private:
    void CreateExtractorForOwner(ResourceGeyser& geyser, SimTeam& team);

    SimWorld& _world;
    std::vector<ResourceGeyser::Config> _multiplayerGeysers;
};

} // namespace QvSim

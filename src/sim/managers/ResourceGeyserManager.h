#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/managers/MultiplayerOnly.h"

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

    void CacheConfigForMultiplayer(const ResourceGeyser::Config& config) { _multiplayerOnly.Add(config); }
    void ForceClearMultiplayerGeyserConfig() { _multiplayerOnly.Clear(); }
    std::vector<ResourceGeyser*> SpawnMultiplayerOnlyGeysers() { return _multiplayerOnly.SpawnAll(*this); }

    void Captured(ResourceGeyser& geyser, SimTeam& newOwner) override; // gives the new owner an extractor
    void Released(ResourceGeyser& geyser) override;

private:
    void CreateExtractorForOwner(ResourceGeyser& geyser, SimTeam& team);

    SimWorld& _world;
    MultiplayerOnly<ResourceGeyser> _multiplayerOnly;
};

} // namespace QvSim

/*
 * Spawns tower slots, logs when they change hands, and keeps back the configs of multiplayer slots
 * until they are asked for.
 */
#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/TowerSlot.h"
#include "sim/managers/MultiplayerOnly.h"

namespace QvSim
{

class SimWorld;

class BuildSlotManager final : public ITowerSlotListener
{
public:
    explicit BuildSlotManager(SimWorld& world);

    // Belongs to the world's entity tables, so the manager must not outlive them.
    EntityTable<TowerSlot>& Table;
    TowerSlot* Spawn(const TowerSlot::Config& config); // none when the table is full

    void CacheConfigForMultiplayer(const TowerSlot::Config& config) { _multiplayerOnly.Add(config); }
    void ForceClearMultiplayerSlotConfig() { _multiplayerOnly.Clear(); }
    // Passes the held configs through Spawn.
    std::vector<TowerSlot*> SpawnMultiplayerOnlySlots() { return _multiplayerOnly.SpawnAll(*this); }

    void Captured(TowerSlot& slot, SimTeam& newOwner) override;
    void Released(TowerSlot& slot) override;

private:
    SimWorld& _world;
    MultiplayerOnly<TowerSlot> _multiplayerOnly;
};

} // namespace QvSim

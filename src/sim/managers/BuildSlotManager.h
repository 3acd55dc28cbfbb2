#pragma once
#include "sim/entities/EntityTable.h"
#include "sim/entities/TowerSlot.h"

#include <vector>

namespace QvSim
{

class SimWorld;

class BuildSlotManager final : public ITowerSlotListener
{
public:
    explicit BuildSlotManager(SimWorld& world);

    EntityTable<TowerSlot>& Table;
    TowerSlot* Spawn(const TowerSlot::Config& config); // none when the table is full

    // Slots that are held back until a second player comes in by network. Equal ones are held once.
    void CacheConfigForMultiplayer(const TowerSlot::Config& config);
    std::vector<TowerSlot*> SpawnMultiplayerOnlySlots();
    void ForceClearMultiplayerSlotConfig() { _multiplayerOnlySlots.clear(); }

    void Captured(TowerSlot& slot, SimTeam& newOwner) override;
    void Released(TowerSlot& slot) override;

private:
    SimWorld& _world;
    std::vector<TowerSlot::Config> _multiplayerOnlySlots;
};

} // namespace QvSim

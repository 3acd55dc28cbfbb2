#pragma once
#include <memory>

namespace QvSim
{

class BuildSlotManager;
class DefenseTowerManager;
class EffectDispenserManager;
class GorvaldAreaManager;
class GorvaldManager;
class NexusManager;
class ProjectileManager;
class ResourceExtractorManager;
class ResourceGeyserManager;
class ResourcePatchManager;
class SlugTowerManager;
class TeamManager;
class UnitAgentManager;
class UnitGroupManager;
class WaypointManager;
class WorkerAgentManager;

// Whoever makes entities of a kind, hears what happens to them and writes it into the event log. Each holds its table.
struct GameManagers {
    GameManagers();
    ~GameManagers();

    std::unique_ptr<GorvaldManager> Gorvalds;
    std::unique_ptr<UnitAgentManager> Units;
    std::unique_ptr<WorkerAgentManager> Workers;
    std::unique_ptr<BuildSlotManager> BuildSlots;
    std::unique_ptr<SlugTowerManager> SlugTowers;
    std::unique_ptr<DefenseTowerManager> DefenseTowers;
    std::unique_ptr<UnitGroupManager> Groups;
    std::unique_ptr<ProjectileManager> Projectiles;
    std::unique_ptr<NexusManager> Nexus;
    std::unique_ptr<ResourcePatchManager> ResourcePatches;
    std::unique_ptr<ResourceGeyserManager> ResourceGeysers;
    std::unique_ptr<ResourceExtractorManager> ResourceExtractors;
    std::unique_ptr<GorvaldAreaManager> GorvaldAreas;
    std::unique_ptr<EffectDispenserManager> EffectDispensers;
    std::unique_ptr<QvSim::TeamManager> TeamManager;
    std::unique_ptr<QvSim::WaypointManager> WaypointManager;
};

} // namespace QvSim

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
class SimWorld;
class SlugTowerManager;
class TeamManager;
class UnitAgentManager;
class UnitGroupManager;
class WaypointManager;
class WorkerAgentManager;

// Whoever makes entities of a kind, hears what happens to them and writes it into the event log. Each holds its table,
// whose pool it fills when the battle is set up.
struct GameManagers {
    explicit GameManagers(SimWorld& world);
    ~GameManagers();

    const std::unique_ptr<UnitAgentManager> Units;
    const std::unique_ptr<UnitGroupManager> Groups;
    const std::unique_ptr<WorkerAgentManager> Workers;
    const std::unique_ptr<BuildSlotManager> BuildSlots;
    const std::unique_ptr<SlugTowerManager> SlugTowers;
    const std::unique_ptr<DefenseTowerManager> DefenseTowers;
    const std::unique_ptr<NexusManager> Nexus;
    const std::unique_ptr<ResourcePatchManager> ResourcePatches;
    const std::unique_ptr<ResourceGeyserManager> ResourceGeysers;
    const std::unique_ptr<ResourceExtractorManager> ResourceExtractors;
    const std::unique_ptr<ProjectileManager> Projectiles;
    const std::unique_ptr<EffectDispenserManager> EffectDispensers;
    const std::unique_ptr<GorvaldAreaManager> GorvaldAreas;
    const std::unique_ptr<GorvaldManager> Gorvalds; // after the areas, in which Gorvalds stand
    const std::unique_ptr<QvSim::TeamManager> TeamManager;
    const std::unique_ptr<QvSim::WaypointManager> WaypointManager;
};

} // namespace QvSim

#include "sim/world/Simulation.h"

#include "sim/commands/ExecuteCommands.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/DefenseTowerManager.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/managers/NexusManager.h"
#include "sim/managers/ProjectileManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/ResourcePatchManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/managers/WaypointManager.h"
#include "sim/managers/WorkerAgentManager.h"
#include "sim/systems/AIUpdateSystem.h"
#include "sim/systems/DefenseTowerUpdateSystem.h"
#include "sim/systems/EffectDispenserUpdateSystem.h"
#include "sim/systems/GorvaldUpdateSystem.h"
#include "sim/systems/PlayerUpdateSystem.h"
#include "sim/systems/ProjectileUpdateSystem.h"
#include "sim/systems/ResourceUpdateSystem.h"
#include "sim/systems/SlugMovementSystem.h"
#include "sim/systems/SlugSpacingSystem.h"
#include "sim/systems/SlugTowerUpdateSystem.h"
#include "sim/systems/StructureUpdateSystem.h"
#include "sim/systems/UnitUpdateSystem.h"

namespace QvSim
{

namespace
{
void MakeManagers(SimWorld& world)
{
    GameManagers& managers = world.Managers;
    const auto make = [&world]<class Manager>(std::unique_ptr<Manager>& manager) {
        manager = std::make_unique<Manager>(world);
    };
    make(managers.BuildSlots);
    make(managers.DefenseTowers);
    make(managers.Groups);
    make(managers.ResourceGeysers);
    make(managers.ResourceExtractors);
    make(managers.EffectDispensers);
    make(managers.Projectiles);
    make(managers.Units);
    make(managers.Workers);
    make(managers.SlugTowers);
    make(managers.Nexus);
    make(managers.ResourcePatches);
    make(managers.GorvaldAreas);
    make(managers.Gorvalds);
    make(managers.TeamManager);
    make(managers.WaypointManager);
}
} // namespace

Simulation::Simulation(const Data::QvDataLibrary& data, const MapData& map) : World(data, map)
{
    MakeManagers(World);
    // The order in which they run in every frame is part of the battle's result.
    AddSystem(std::make_unique<PlayerUpdateSystem>(World));
    AddSystem(std::make_unique<StructureUpdateSystem>(World));
    AddSystem(std::make_unique<EffectDispenserUpdateSystem>(World));
    AddSystem(std::make_unique<DefenseTowerUpdateSystem>(World));
    AddSystem(std::make_unique<UnitUpdateSystem>(World));
    AddSystem(std::make_unique<SlugSpacingSystem>(World));
    AddSystem(std::make_unique<SlugMovementSystem>(World));
    AddSystem(std::make_unique<ProjectileUpdateSystem>(World));
    AddSystem(std::make_unique<SlugTowerUpdateSystem>(World));
    AddSystem(std::make_unique<ResourceUpdateSystem>(World));
    AddSystem(std::make_unique<GorvaldUpdateSystem>(World));
    AddSystem(std::make_unique<AIUpdateSystem>(World));
}

Simulation::~Simulation() = default;

void Simulation::Start()
{
    ElapsedTime = 0;
    for (const auto& system : _systems)
        system->Initialize(*this);
}

void Simulation::ExecuteFrame(std::int64_t frame, Fixed deltaSeconds, std::span<const SimCommand> commands)
{
    ExecuteCommands(commands, World);
    for (const auto& system : _systems)
        system->Update(deltaSeconds, frame);
    for (const auto& system : _systems)
        system->LateUpdate(deltaSeconds, frame);
    World.EntityTables.RecycleAllMarkedEntities();
    ElapsedTime += deltaSeconds;
}

void Simulation::AddSystem(std::unique_ptr<SimSystem> system)
{
    _systems.push_back(std::move(system));
}

} // namespace QvSim

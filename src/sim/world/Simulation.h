#pragma once
#include "sim/commands/SimCommands.h"
#include "sim/systems/SimSystem.h"
#include "sim/world/SimWorld.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace QvSim
{

// One battle. A host makes it, adds teams, then what the map holds, then players, calls Start, and then ExecuteFrame
// once for each frame. After each it reads the event log, clears it, and schedules what computer opponents left in
// their queues. `Battle` (battles/Battle.cpp) is the smallest host.
class Simulation
{
public:
    // Map and data have to outlive the battle.
    Simulation(const Data::QvDataLibrary& data, const MapData& map);
    ~Simulation();

    SimWorld World;
    Fixed ElapsedTime; // seconds since Start

    void Start();
    void ExecuteFrame(std::int64_t frame, Fixed deltaSeconds, std::span<const SimCommand> commands = {});

    void AddSystem(std::unique_ptr<SimSystem> system); // runs after all others

private:
    std::vector<std::unique_ptr<SimSystem>> _systems;
};

} // namespace QvSim

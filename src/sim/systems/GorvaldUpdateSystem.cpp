#include "sim/systems/GorvaldUpdateSystem.h"

#include "sim/managers/GorvaldManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void GorvaldUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    GorvaldManager& manager = *World.Managers.Gorvalds;
    for (int i = 0; i < manager.Table.Count(); ++i)
        manager.Table[i].Update(deltaSeconds);
    manager.Update(deltaSeconds);
}

} // namespace QvSim

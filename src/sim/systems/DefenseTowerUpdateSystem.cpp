#include "sim/systems/DefenseTowerUpdateSystem.h"

#include "sim/managers/DefenseTowerManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void DefenseTowerUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (DefenseTower& tower : World.Managers.DefenseTowers->Table.Active())
        tower.Update(deltaSeconds);
}

} // namespace QvSim

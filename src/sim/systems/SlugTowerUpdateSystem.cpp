#include "sim/systems/SlugTowerUpdateSystem.h"

#include "sim/managers/SlugTowerManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void SlugTowerUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    const EntityTable<UnitTower>& towers = World.Managers.SlugTowers->Table;
    for (int i = 0; i < towers.Count(); ++i) // one destroyed in this frame works to its end
        towers[i].Update(deltaSeconds);
}

} // namespace QvSim

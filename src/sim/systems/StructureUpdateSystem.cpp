#include "sim/systems/StructureUpdateSystem.h"

#include "sim/managers/BuildSlotManager.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void StructureUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    for (TowerSlot& slot : World.Managers.BuildSlots->Table.Active())
        slot.UpdateCapture(deltaSeconds);
}

} // namespace QvSim

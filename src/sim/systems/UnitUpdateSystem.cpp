#include "sim/systems/UnitUpdateSystem.h"

#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/managers/WorkerAgentManager.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void UnitUpdateSystem::Update(Fixed deltaSeconds, std::int64_t)
{
    EntityTable<UnitGroup>& groups = World.Managers.Groups->Table;
    for (UnitGroup& group : groups.Active()) {
        group.Update();
        if (group.Count() == 0)
            groups.TryMarkForRecycle(group.Ref);
    }
    for (WorkerAgent& worker : World.Managers.Workers->Table.Active()) {
        worker.StatusEffects.Update(deltaSeconds);
        worker.UpdateMovement(deltaSeconds);
        worker.UpdateGather(deltaSeconds);
    }

    // Whom a slug goes for in this frame is what its abilities found in the last one.
    const UnitAgentManager& units = *World.Managers.Units;
    for (UnitAgent& slug : units.ActiveSlugs()) {
        slug.StatusEffects.Update(deltaSeconds);
        slug.UpdateMovement(deltaSeconds);
    }
    World.Querier->Units.HoldPositions();
    for (UnitAgent& slug : units.ActiveSlugs())
        slug.UpdateAttack(deltaSeconds);
    World.Querier->Units.ReleasePositions();
    for (UnitAgent& slug : units.ActiveSlugs())
        slug.UpdateDeath(deltaSeconds);
}

} // namespace QvSim

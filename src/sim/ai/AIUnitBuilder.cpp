/*
 * Turns what the tasks want into orders for the player: sending out slugs, training them and
 * building towers. The Try methods check their conditions first and return false without giving an
 * order; true says that an order was given.
 */
#include "sim/ai/AIUnitBuilder.h"

#include "sim/ai/AISurveyor.h"
#include "sim/ai/GiveOrder.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

std::optional<WaypointTargetData> AIUnitBuilder::TargetAt(std::optional<FixedVector2> waypoint) const
{
    // Without a known enemy nexus there is no target, even if a waypoint was passed.
    if (!_surveyor.ClosestEnemyNexusPosition)
        return std::nullopt;
    return WaypointTargetData(waypoint.value_or(*_surveyor.ClosestEnemyNexusPosition));
}

void AIUnitBuilder::SpawnUnits(const WaypointTargetData& target)
{
    SimCommand_SpawnUnitGroup order;
    order.Target = target;
    GiveOrder(_player, order);
}

bool AIUnitBuilder::TrySpawnUnits(EntityRef capturable)
{
    if (_player.SlugPen.IsEmpty())
        return false;
    // Aims at the entity by its id, so this works without an enemy nexus.
    SpawnUnits(WaypointTargetData(capturable.GlobalId));
    return true;
}

bool AIUnitBuilder::TrySpawnUnits(std::optional<FixedVector2> waypoint)
{
    const std::optional<WaypointTargetData> target = TargetAt(waypoint);
    if (_player.SlugPen.IsEmpty() || !target)
        return false;
    SpawnUnits(*target);
    return true;
}

// Unlike TrySpawnUnits, this does not look at the pen.
bool AIUnitBuilder::TrySpawnSpecialUnit(const std::string& slugId, std::optional<FixedVector2> waypoint)
{
    const std::optional<WaypointTargetData> target = TargetAt(waypoint);
    if (!target)
        return false;
    SimCommand_SpawnSpecialUnit order;
    order.SlugRefId = slugId;
    order.Target = *target;
    GiveOrder(_player, order);
    return true;
}

bool AIUnitBuilder::TryTrainSlug()
{
    const UnitTower* dearest = nullptr;
    const UnitTower* dearestIdle = nullptr;
    // No tower counts as cost 0, so the first affordable one with a cost above 0 wins its
    // comparison.
    const auto cost = [](const UnitTower* tower) { return tower ? tower->SlugData().SlugSpawnCost : 0; };
    for (const UnitTower& tower : _world.Querier->Bases.GetUnitTowers(_player.PlayerNumber)) {
        if (cost(&tower) > _player.Energy)
            continue;
        if (cost(&tower) > cost(dearest))
            dearest = &tower;
        if (!tower.Queue.IsTraining && cost(&tower) > cost(dearestIdle))
            dearestIdle = &tower;
    }
    // An idle tower goes before a dearer one that is busy: with energy 50, an idle tower at 20 is
    // chosen over a training one at 40.
    const UnitTower* chosen = dearestIdle ? dearestIdle : dearest;
    if (!chosen)
        return false;
    GiveOrder(_player, SimCommand_QueueUnitToTrain{{}, chosen->Ref.GlobalId});
    return true;
}

bool AIUnitBuilder::TryBuildTower(int& nextSlug)
{
    const auto& slugs = _player.Loadout.Slugs;
    // The caller keeps the index between calls; with three slugs, 3 wraps to 0.
    if (nextSlug >= slugs.Count())
        nextSlug = 0;
    // Waits until there is energy for this slug and does not try a cheaper one.
    if (slugs.Count() == 0 || _player.Energy < slugs[nextSlug].TowerBuildCost)
        return false;
    const TeamNumber team = _player.CurrentTeam->TeamNumber;
    const TowerSlot* slot = _world.Querier->Bases.GetNearestTowerSlot(_surveyor.NexusPosition, team, {}, false);
    if (!slot)
        return false;
    SimCommand_BuildUnitTower order;
    order.SlotId = slot->Ref.GlobalId;
    // Moves on only when a tower is ordered, so a failed attempt leaves the same slug next in
    // turn.
    order.SlugRefId = slugs[nextSlug++].ResourceId;
    GiveOrder(_player, order);
    return true;
}

} // namespace QvSim

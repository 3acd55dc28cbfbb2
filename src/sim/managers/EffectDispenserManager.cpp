/*
 * Handles effects on an area in two ways. SpawnDispenser puts a lasting entity into the table,
 * which reports back through Expired, while ApplyAreaImpact strikes the units in a circle within
 * the call and leaves no entity behind.
 */
#include "sim/managers/EffectDispenserManager.h"

#include "sim/effects/Impact.h"
#include "sim/events/ProjectileEvents.h"
#include "sim/kinds/ImpactEffectDI.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

EffectDispenserManager::EffectDispenserManager(SimWorld& world)
    : Table(world.EntityTables.Table<EffectDispenser>()), _world(world)
{
    Table.Populate([this](std::deque<EffectDispenser>& pool) { pool.emplace_back(_world).AddListener(*this); });
}

EffectDispenser* EffectDispenserManager::SpawnDispenser(const AreaEffectDispenserDI& data, TeamNumber team,
                                                        FixedVector2 position, int damageInputValue)
{
    EffectDispenser* dispenser = Table.TryCreateNew();
    if (!dispenser)
        return nullptr;
    // Configured before the event is made, since the event is built from the dispenser.
    dispenser->ConfigureArea(data, team, position, damageInputValue);
    _world.Events.Add(EffectDispenserSpawnedEvent(*dispenser));
    return dispenser;
}

void EffectDispenserManager::ApplyAreaImpact(const AreaImpactEffectDI& impact, TeamNumber team, FixedVector2 position,
                                             int damageInputValue)
{
    const Circle area(position, impact.Radius);
    // Only the Factions part of the impact's targets helps to pick units here, and it is read
    // relative to the given team.
    const auto faction = FactionSpecifier::FromTeam(team, impact.Targets.Factions);
    // Such an impact has no source, so a slug can have one status effect of this sort at a time.
    for (UnitAgent& slug : _world.Querier->Units.GetAllUnitsWithin(area, faction))
        ApplyImpact(impact, slug, {}, damageInputValue, _world);
}

void EffectDispenserManager::Expired(EffectDispenser& dispenser)
{
    // Logged first and marked after, without regard to whether the marking succeeds.
    _world.Events.Add(EffectDispenserExpiredEvent(dispenser));
    Table.TryMarkForRecycle(dispenser.Ref);
}

} // namespace QvSim

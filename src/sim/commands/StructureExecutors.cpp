#include "sim/commands/Executors.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/managers/DefenseTowerManager.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/WorkerAgentManager.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
TowerSlot* TryGetOpenSlot(std::uint64_t slotId, const SimPlayer& player, SimWorld& world)
{
    TowerSlot* slot = world.Get<TowerSlot>(EntityRef(slotId));
    return slot && IsOpenTo(player, *slot, world) ? slot : nullptr;
}

// Selling gives nothing back, but is booked as income all the same.
template <class Tower>
bool TrySell(std::uint64_t towerId, SimPlayer& player, SimWorld& world, Intent intent)
{
    Tower* tower = world.Get<Tower>(EntityRef(towerId));
    if (!tower)
        return false;
    const SimTeam* holder = tower->Owner().TryGetTeamOwner();
    if (!holder || !world.Querier->Teams.GetIsInAllianceWith(holder->TeamNumber, player.CurrentTeam->TeamNumber))
        return false;
    if (intent == Intent::Ask)
        return true;
    tower->Destroy();
    player.ReceiveEnergy(0);
    return true;
}
} // namespace

// An empty slot that the player's team or a friend of it holds.
bool IsOpenTo(const SimPlayer& player, const TowerSlot& slot, const SimWorld& world)
{
    return !slot.HasTower() && slot.CapturingOwner &&
           world.Querier->Teams.GetIsInAllianceWith(slot.CapturingOwner->TeamNumber, player.CurrentTeam->TeamNumber);
}

bool IsOpenTo(const SimPlayer& player, const ResourceGeyser& geyser)
{
    return !geyser.AttachedExtractor && geyser.CapturingOwner == player.CurrentTeam;
}

bool Try(const SimCommand_BuildUnitTower& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    TowerSlot* slot = TryGetOpenSlot(order.SlotId, player, world);
    const ISimSlugInstanceData* kind = player.Loadout.Slugs.TryGet(order.SlugRefId);
    SlugTowerManager& towers = *world.Managers.SlugTowers;
    if (!slot || !kind || !towers.Table.HasRoom() || !player.CanAfford(kind->TowerBuildCost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(kind->TowerBuildCost);
    towers.SpawnTower({.Owner = &player, .SlugData = kind, .Slot = slot});
    return true;
}

bool Try(const SimCommand_BuildDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    TowerSlot* slot = TryGetOpenSlot(order.SlotId, player, world);
    const ISimBuildingInstanceData* kind = player.Loadout.Buildings.TryGet(order.TowerRefId);
    DefenseTowerManager& towers = *world.Managers.DefenseTowers;
    if (!slot || !kind || !towers.Table.HasRoom() || !player.CanAfford(kind->EnergyCost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(kind->EnergyCost);
    towers.Spawn({.TowerData = kind, .Slot = slot}, player);
    return true;
}

bool Try(const SimCommand_BuildExtractor& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    ResourceGeyser* geyser = world.Get<ResourceGeyser>(EntityRef(order.GeyserId));
    ResourceExtractorManager& extractors = *world.Managers.ResourceExtractors;
    if (!geyser || !IsOpenTo(player, *geyser) || !extractors.Table.HasRoom() ||
        !player.CanAfford(ResourceGeyser::ExtractorCost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(ResourceGeyser::ExtractorCost);
    extractors.Spawn({
        .Owner = &player,
        .Geyser = geyser,
        .Level = 1,
        .BuildTimeSeconds = ResourceGeyser::ExtractorBuildTime,
    });
    return true;
}

bool Try(const SimCommand_BuildWorker& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    ResourcePatch* patch = world.Get<ResourcePatch>(EntityRef(order.PatchId));
    const WorkerAgentDI* kind = player.Loadout.WorkerData.get();
    WorkerAgentManager& workers = *world.Managers.Workers;
    if (!patch || patch->NumWorkers() >= ResourcePatch::MaxWorkers || !kind || !workers.Table.HasRoom())
        return false;
    const Nexus* nexus = world.Querier->Bases.TryGetNearestNexus(patch->Position, {}, {}, [&](const Nexus& candidate) {
        return candidate.Owner().TryGetTeamOwner() == player.CurrentTeam;
    });
    if (!nexus || !player.CanAfford(kind->WorkerSpawnCost))
        return false;
    if (intent == Intent::Ask)
        return true;
    player.TrySpendEnergy(kind->WorkerSpawnCost);
    WorkerAgent& worker = *workers.SpawnWorker(*kind, player);
    worker.Position = nexus->Position + FixedVector2{0, -1};
    patch->TryAssignWorker(worker);
    return true;
}

bool Try(const SimCommand_SellSlugTower& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    return TrySell<UnitTower>(order.TowerId, player, world, intent);
}

bool Try(const SimCommand_SellDefenseTower& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    return TrySell<DefenseTower>(order.TowerId, player, world, intent);
}

} // namespace QvSim

#include "arena/commands/ArenaCommandInterface.h"

#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaPlayer.h"
#include "arena/teams/ArenaTeamManager.h"
#include "data/Record.h"
#include "engine/container/Container.h"
#include "schema/design_generated.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
template <class Upgrades>
bool CanAffordNext(const ArenaPlayer* player, const Upgrades& upgrades)
{
    const auto* next = upgrades.NextUpgrade();
    return player && next && player->TrySpendEnergy(next->Cost);
}
} // namespace

void ArenaCommandInterface::Inject(Container& services)
{
    _world = &services.Get<SimWorld>();
    _arenaTeamManager = &services.Get<ArenaTeamManager>();
    _unscheduledLocalCommands = &services.Get<Subject<UnscheduledLocalCommand>>();
    _slugPenSpawned = &services.Get<Subject<ArenaEvent_SlugPenSpawned>>();
}

ArenaPlayer* ArenaCommandInterface::ActiveLocalPlayer() const
{
    return _arenaTeamManager->LocalPlayer.Value();
}

bool ArenaCommandInterface::CanAfford(int energy) const
{
    const ArenaPlayer* player = ActiveLocalPlayer();
    return player && player->TrySpendEnergy(energy);
}

template <class Command>
bool ArenaCommandInterface::Issue(Command command)
{
    ArenaPlayer* player = ActiveLocalPlayer();
    return IssueFor(player ? &player->Player : nullptr, std::move(command));
}

template <class Command>
bool ArenaCommandInterface::IssueFor(SimPlayer* player, Command command)
{
    if (!player)
        return false;
    command.PlayerNumber = player->PlayerNumber.Value;
    _unscheduledLocalCommands->Publish({player, std::move(command)});
    return true;
}

bool ArenaCommandInterface::BuildSlugTower(const TowerSlot& slot, const Data::UnitAgentData& slug)
{
    const Data::UnitTowerData* tower = slug.TowerData();
    if (!tower || !CanAfford(tower->TowerCost()))
        return false;
    SimCommand_BuildUnitTower order;
    order.SlotId = slot.Ref.GlobalId;
    order.SlugRefId = Data::Text(slug.ResId());
    return Issue(order);
}

bool ArenaCommandInterface::BuildDefenseTower(const TowerSlot& slot, const std::string& buildingId)
{
    const ArenaPlayer* player = ActiveLocalPlayer();
    const ISimBuildingInstanceData* building = player ? player->Player.Loadout.Buildings.TryGet(buildingId) : nullptr;
    if (!building || !CanAfford(building->EnergyCost))
        return false;
    SimCommand_BuildDefenseTower order;
    order.SlotId = slot.Ref.GlobalId;
    order.TowerRefId = buildingId;
    return Issue(order);
}

bool ArenaCommandInterface::BuildWorker(const ResourcePatch& patch, const WorkerAgentDI& worker)
{
    if (!CanAfford(worker.WorkerSpawnCost))
        return false;
    SimCommand_BuildWorker order;
    order.PatchId = patch.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::BuildExtractor(const ResourceGeyser& geyser)
{
    if (!CanAfford(ResourceGeyser::ExtractorCost))
        return false;
    SimCommand_BuildExtractor order;
    order.GeyserId = geyser.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::SellSlugTower(const UnitTower& tower)
{
    SimCommand_SellSlugTower order;
    order.TowerId = tower.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::SellDefenseTower(const DefenseTower& tower)
{
    SimCommand_SellDefenseTower order;
    order.TowerId = tower.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::UpgradeSlug(const UnitTower& tower)
{
    if (!CanAffordNext(ActiveLocalPlayer(), tower.Upgrades))
        return false;
    SimCommand_UpgradeSlug order;
    order.TowerId = tower.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::UpgradeDefenseTower(const DefenseTower& tower)
{
    if (!CanAffordNext(ActiveLocalPlayer(), tower.Upgrades))
        return false;
    SimCommand_UpgradeDefenseTower order;
    order.TowerId = tower.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::UpgradeResourceNexus(const Nexus& nexus)
{
    if (!CanAffordNext(ActiveLocalPlayer(), nexus.Upgrades))
        return false;
    SimCommand_UpgradeResourceNexus order;
    order.NexusId = nexus.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::QueueSlugToTrain(const UnitTower& tower)
{
    if (!CanAfford(tower.SlugData().SlugSpawnCost))
        return false;
    SimCommand_QueueUnitToTrain order;
    order.TowerId = tower.Ref.GlobalId;
    return Issue(order);
}

bool ArenaCommandInterface::SpawnTrainedSlugs(const Vector3& target, const std::string& slugId)
{
    return SpawnTrainedSlugs(WaypointTargetData(FixUtil::FromVec3(target)), slugId);
}

bool ArenaCommandInterface::SpawnTrainedSlugs(EntityRef capturable, const std::string& slugId)
{
    return SpawnTrainedSlugs(WaypointTargetData(capturable.GlobalId), slugId);
}

bool ArenaCommandInterface::SpawnTrainedSlugs(const WaypointTargetData& target, const std::string& slugId)
{
    SimCommand_SpawnUnitGroup order;
    order.Target = target;
    order.SlugRefID = slugId;
    if (!Issue(order))
        return false;
    _slugPenSpawned->Publish();
    return true;
}

bool ArenaCommandInterface::UseGorvaldAbility(const std::string& abilityId, const Vector3& target)
{
    const ArenaPlayer* player = ActiveLocalPlayer();
    if (!player)
        return false;
    const ISimGorvaldAbilityInstanceData* ability = player->Player.Loadout.Abilities.TryGet(abilityId);
    const Gorvald* gorvald = _world->Querier->Bases.TryGetGorvald(player->PlayerNumber());
    if (!ability || !gorvald || !CanAfford(ability->EnergyCost))
        return false;
    SimCommand_UseGorvaldAbility order;
    order.AbilityRefId = abilityId;
    order.GorvaldRefId = gorvald->Ref.GlobalId;
    order.Pos = RawPositionData::From(FixUtil::FromVec3(target));
    Issue(order);
    if (std::holds_alternative<AA_RemoteSpawnDI>(ability->Action))
        _slugPenSpawned->Publish();
    return true;
}

bool ArenaCommandInterface::HasGorvald(const TowerSlot& slot, const SimWorld& world)
{
    for (const Gorvald& gorvald : world.Querier->Bases.GetAllGorvalds())
        if (gorvald.IsAlive() && gorvald.Position == slot.Position)
            return true;
    return false;
}

bool ArenaCommandInterface::MoveGorvald(const TowerSlot& slot, const Gorvald& gorvald)
{
    if (HasGorvald(slot, *_world))
        return false;
    SimCommand_MoveGorvald order;
    order.GorvaldRefId = gorvald.Ref.GlobalId;
    order.SlotRefId = slot.Ref.GlobalId;
    order.Pos = RawPositionData::From(slot.Position);
    return IssueFor(gorvald.Owner().TryGetPlayerOwner(), order);
}

bool ArenaCommandInterface::MoveGorvaldToNexus(const Gorvald& gorvald)
{
    SimCommand_MoveGorvaldToNexus order;
    order.GorvaldRefId = gorvald.Ref.GlobalId;
    order.Pos = RawPositionData::From(gorvald.HomeNexusPosition());
    return IssueFor(gorvald.Owner().TryGetPlayerOwner(), order);
}

template <class Command>
bool ArenaCommandInterface::IssueAbout(int networkPlayerNumber, PlayerNumber player, Command command)
{
    ArenaPlayer* local = ActiveLocalPlayer();
    if (!local)
        return false;
    command.NetworkPlayerNumber = networkPlayerNumber;
    command.PlayerNumber = player.Value;
    _unscheduledLocalCommands->Publish({&local->Player, std::move(command)});
    return true;
}

bool ArenaCommandInterface::SpawnNetworkPlayer(int networkPlayerNumber)
{
    SimCommand_SpawnNetworkPlayer order;
    order.NetworkPlayerNumber = networkPlayerNumber;
    return Issue(order);
}

bool ArenaCommandInterface::DespawnNetworkPlayer(int networkPlayerNumber, PlayerNumber player)
{
    return IssueAbout(networkPlayerNumber, player, SimCommand_DespawnNetworkPlayer());
}

bool ArenaCommandInterface::ConvertPlayerToAI(int networkPlayerNumber, PlayerNumber player, int aiStrategyIndex)
{
    SimCommand_ConvertPlayerToAI order;
    order.AIStrategyIndex = aiStrategyIndex;
    return IssueAbout(networkPlayerNumber, player, order);
}

bool ArenaCommandInterface::RevertAIToPlayer(int networkPlayerNumber, PlayerNumber player)
{
    return IssueAbout(networkPlayerNumber, player, SimCommand_RevertAIToPlayer());
}

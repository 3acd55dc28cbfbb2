#include "base/Log.h"
#include "sim/commands/Executors.h"
#include "sim/components/AbilityActionExecutor.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/maps/MapData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
bool HasNetworkPlayers(const SimWorld& world)
{
    if (!world.NetworkPlayers)
        Log::Error("An order for network players came into a battle that has none");
    return world.NetworkPlayers.has_value();
}
} // namespace

bool Execute(const SimCommand_UseGorvaldAbility& order, SimPlayer& player, SimWorld& world)
{
    GorvaldAbility* ability = player.Abilities.TryGet(order.AbilityRefId);
    if (!ability || !ability->IsCooledDown() || !player.TrySpendEnergy(ability->AbilityData->EnergyCost))
        return false;
    ability->Cooldown.Reset();
    const FixedVector2 position = world.Map.Clamp(order.Pos.ToVector());
    if (const auto& dispenser = ability->AbilityData->AreaEffectDispenser)
        world.Managers.EffectDispensers->SpawnDispenser(*dispenser, player.CurrentTeam->TeamNumber, position,
                                                        ability->Strength());
    world.ActionExecutor->Execute(player, ability->AbilityData->Action, position);
    if (Gorvald* gorvald = world.Get<Gorvald>(EntityRef(order.GorvaldRefId)))
        world.Managers.Gorvalds->UseAbility(*gorvald);
    return true;
}

bool Execute(const SimCommand_SpawnGorvald&, SimPlayer& player, SimWorld& world)
{
    if (!player.Loadout.Gorvald)
        return false;
    world.Managers.Gorvalds->SpawnGorvald({
        .GorvaldData = player.Loadout.Gorvald.get(),
        .Owner = &player,
        .NexusPosition = world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber),
    });
    return true;
}

bool Execute(const SimCommand_MoveGorvald& order, SimPlayer& player, SimWorld& world)
{
    Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber);
    if (gorvald)
        gorvald->Movement_MoveToSlot(world.Map.Clamp(order.Pos.ToVector()), EntityRef(order.SlotRefId));
    return gorvald != nullptr;
}

bool Execute(const SimCommand_MoveGorvaldToNexus& order, SimPlayer& player, SimWorld& world)
{
    Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber);
    if (gorvald)
        gorvald->Movement_MoveToNexus(world.Map.Clamp(order.Pos.ToVector()));
    return gorvald != nullptr;
}

bool Execute(const SimCommand_SpawnNetworkPlayer& order, SimPlayer&, SimWorld& world)
{
    if (!HasNetworkPlayers(world))
        return false;
    world.NetworkPlayers->IntroducePlayer(order.NetworkPlayerNumber);
    return true;
}

bool Execute(const SimCommand_DespawnNetworkPlayer& order, SimPlayer& player, SimWorld& world)
{
    Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber);
    if (!HasNetworkPlayers(world) || !gorvald)
        return false;
    world.Managers.Gorvalds->GorvaldDespawned(*gorvald, {GorvaldDespawnConfig::Style::TeleportAway}, false);
    world.NetworkPlayers->RemovePlayer(order.NetworkPlayerNumber);
    return true;
}

bool Execute(const SimCommand_ConvertPlayerToAI& order, SimPlayer&, SimWorld& world)
{
    if (!HasNetworkPlayers(world))
        return false;
    world.NetworkPlayers->TurnPlayerIntoAI(order.NetworkPlayerNumber, order.AIStrategyIndex);
    return true;
}

bool Execute(const SimCommand_RevertAIToPlayer& order, SimPlayer&, SimWorld& world)
{
    if (!HasNetworkPlayers(world))
        return false;
    world.NetworkPlayers->TurnAIIntoPlayer(order.NetworkPlayerNumber);
    return true;
}

} // namespace QvSim

/*
 * Carries out the orders by which network players come, go and change places with the computer.
 * Each first makes sure that the battle has a NetworkPlayers object, then asks whether the change
 * is allowed, and acts only for Intent::Act.
 */
#include "base/Log.h"
#include "sim/commands/Executors.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/players/NetworkPlayers.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
// Has to come first in each condition: the short circuit keeps the pointer from being used when it
// is null. It logs when somebody only asks, too.
bool AdmitsPlayers(const SimWorld& world)
{
    if (!world.NetworkPlayers)
        Log::Error("An order for network players came into a battle that has none");
    return world.NetworkPlayers != nullptr;
}
} // namespace

bool Try(const SimCommand_SpawnNetworkPlayer& order, SimPlayer&, SimWorld& world, Intent intent)
{
    if (!AdmitsPlayers(world) || !world.NetworkPlayers->MayComeIn(order.NetworkPlayerNumber))
        return false;
    if (intent == Intent::Act)
        world.NetworkPlayers->ComeIn(order.NetworkPlayerNumber);
    return true;
}

bool Try(const SimCommand_DespawnNetworkPlayer& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber);
    // Without a Gorvald the order is refused, so the player isn't forgotten either.
    if (!AdmitsPlayers(world) || !gorvald)
        return false;
    if (intent == Intent::Ask)
        return true;
    world.Managers.Gorvalds->GorvaldDespawned(*gorvald, {GorvaldDespawnConfig::Style::TeleportAway}, false);
    world.NetworkPlayers->Forget(order.NetworkPlayerNumber);
    return true;
}

bool Try(const SimCommand_ConvertPlayerToAI& order, SimPlayer&, SimWorld& world, Intent intent)
{
    // The strategy index is part of the question here, so a refused index changes nothing. The way
    // back to a human asks without one.
    if (!AdmitsPlayers(world) ||
        !world.NetworkPlayers->MayChangeHands(order.NetworkPlayerNumber, order.AIStrategyIndex))
        return false;
    if (intent == Intent::Act)
        world.NetworkPlayers->GiveToComputer(order.NetworkPlayerNumber, order.AIStrategyIndex);
    return true;
}

bool Try(const SimCommand_RevertAIToPlayer& order, SimPlayer&, SimWorld& world, Intent intent)
{
    if (!AdmitsPlayers(world) || !world.NetworkPlayers->MayChangeHands(order.NetworkPlayerNumber))
        return false;
    if (intent == Intent::Act)
        world.NetworkPlayers->GiveToHuman(order.NetworkPlayerNumber);
    return true;
}

} // namespace QvSim

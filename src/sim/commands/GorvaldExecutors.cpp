/*
 * Carries out the orders about a player's Gorvald and his abilities. Each Try makes its checks
 * first, returns for Intent::Ask before anything changes, and only then acts through the managers
 * or the Gorvald itself. Positions from orders are clamped to the map before use.
 */
#include "sim/commands/Executors.h"
#include "sim/components/AbilityActionExecutor.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/maps/MapData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

bool Try(const SimCommand_UseGorvaldAbility& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    GorvaldAbility* ability = player.Abilities.TryGet(order.AbilityRefId);
    // All conditions stand before the return for Ask, so the answer is the same for both intents.
    // A condition added further down would let a button promise what the battle refuses.
    if (!ability || !ability->IsCooledDown() || !player.CanAfford(ability->AbilityData->EnergyCost))
        return false;
    if (intent == Intent::Ask)
        return true;
    // The result can be ignored, since CanAfford has just been asked for the same cost.
    player.TrySpendEnergy(ability->AbilityData->EnergyCost);
    ability->Cooldown.Reset();
    const FixedVector2 position = world.Map.Clamp(order.Pos.ToVector());
    // The dispenser is optional, while the action is executed for every ability, at the same
    // clamped position.
    if (const auto& dispenser = ability->AbilityData->AreaEffectDispenser)
        world.Managers.EffectDispensers->SpawnDispenser(*dispenser, player.CurrentTeam->TeamNumber, position,
                                                        ability->Strength());
    world.ActionExecutor->Execute(player, ability->AbilityData->Action, position);
    // The Gorvald is no condition for the ability: if the id finds none, the energy is spent and
    // the effects happen all the same, and only this call is left out.
    if (Gorvald* gorvald = world.Get<Gorvald>(EntityRef(order.GorvaldRefId)))
        world.Managers.Gorvalds->UseAbility(*gorvald, *ability);
    return true;
}

bool Try(const SimCommand_SpawnGorvald&, SimPlayer& player, SimWorld& world, Intent intent)
{
    if (!player.Loadout.Gorvald)
        return false;
    if (intent == Intent::Ask)
        return true;
    world.Managers.Gorvalds->SpawnGorvald({
        .GorvaldData = player.Loadout.Gorvald.get(),
        .Owner = &player,
        .NexusPosition = world.Map.GetNexusPosition(player.CurrentTeam->TeamNumber),
    });
    return true;
}

bool Try(const SimCommand_MoveGorvald& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber);
    // The Gorvald is the one found for the ordering player. Without one the order is refused; with
    // one the answer is true for both intents, and only Act moves him.
    if (gorvald && intent == Intent::Act)
        gorvald->Movement_MoveToSlot(world.Map.Clamp(order.Pos.ToVector()), EntityRef(order.SlotRefId));
    return gorvald != nullptr;
}

bool Try(const SimCommand_MoveGorvaldToNexus& order, SimPlayer& player, SimWorld& world, Intent intent)
{
    Gorvald* gorvald = world.Querier->Bases.TryGetGorvald(player.PlayerNumber);
    if (gorvald && intent == Intent::Act)
        gorvald->Movement_MoveToNexus(world.Map.Clamp(order.Pos.ToVector()));
    return gorvald != nullptr;
}

} // namespace QvSim

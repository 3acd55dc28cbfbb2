#pragma once
#include "sim/commands/LocalSimCommandQueue.h"
#include "sim/players/SimPlayer.h"

#include <utility>

namespace QvSim
{

// Puts an order of the player's into the player's queue, where the host finds it after the frame.
template <class Command>
void GiveOrder(SimPlayer& player, Command order)
{
    order.PlayerNumber = player.PlayerNumber.Value;
    player.LocalCommandInterface->PushCommand(std::move(order));
}

} // namespace QvSim

/*
 * Finds the player whose order it is and hands the order to the Try overload of its kind. Asking
 * and acting take the same path and differ only in the intent, so a button and the battle apply
 * the same checks.
 */
#include "sim/commands/ExecuteCommands.h"

#include "base/Log.h"
#include "base/Text.h"
#include "sim/commands/Executors.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

bool MayExecute(const SimCommand& command, SimWorld& world)
{
    // An unknown player is a plain no here, without the log entry that ExecuteCommand writes.
    SimPlayer* player = world.Players->TryGetPlayer(BaseOf(command).PlayerNumber);
    return player && std::visit([&](const auto& order) { return Try(order, *player, world, Intent::Ask); }, command);
}

bool ExecuteCommand(const SimCommand& command, SimWorld& world)
{
    const int number = BaseOf(command).PlayerNumber;
    SimPlayer* player = world.Players->TryGetPlayer(number);
    if (!player) {
        Log::Error(Format("Cannot execute command. Invalid player number: {0}", number));
        return false;
    }
    try {
        return std::visit([&](const auto& order) { return Try(order, *player, world, Intent::Act); }, command);
    } catch (const std::exception& exception) {
        Log::Exception(exception);
        return false;
    }
}

void ExecuteCommands(std::span<const SimCommand> commands, SimWorld& world)
{
    // The answer is dropped: an order that is refused or throws doesn't hold up those after it.
    for (const SimCommand& command : commands)
        ExecuteCommand(command, world);
}

} // namespace QvSim

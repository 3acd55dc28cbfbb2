#include "sim/commands/ExecuteCommands.h"

#include "base/Log.h"
#include "base/Text.h"
#include "sim/commands/Executors.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void ExecuteCommands(std::span<const SimCommand> commands, SimWorld& world)
{
    for (const SimCommand& command : commands) {
        const int number = BaseOf(command).PlayerNumber;
        SimPlayer* player = world.Players->TryGetPlayer(number);
        if (!player) {
            Log::Error(Format("Cannot execute command. Invalid player number: {0}", number));
            continue;
        }
        try {
            std::visit([&](const auto& order) { Execute(order, *player, world); }, command);
        } catch (const std::exception& exception) {
            Log::Exception(exception);
        }
    }
}

} // namespace QvSim

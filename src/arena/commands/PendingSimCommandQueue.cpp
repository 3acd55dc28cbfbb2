/*
 * Collects commands with the frame they are due in and gives out those of one frame as a sorted
 * batch. The batch lies in a member that is emptied and filled again at each call, and the
 * returned span points into it.
 */
#include "arena/commands/PendingSimCommandQueue.h"

#include "base/Log.h"
#include "base/Text.h"

#include <algorithm>

void PendingSimCommandQueue::AddPendingCommand(QvSim::SimCommand command, std::int64_t executeAtFrame,
                                               std::int64_t localCurrentFrame)
{
    const QvSim::SimCommand_Base& order = QvSim::BaseOf(command);
    Log::Information(Format("Adding Command on frame: {0}. PlayerNumber: {1} cmd.SentAtFrame: {2} localFrame: {3}",
                            executeAtFrame, order.PlayerNumber, order.SentAtFrame, localCurrentFrame));
    _commandBacklog.push_back({executeAtFrame, std::move(command)});
}

std::span<const QvSim::SimCommand> PendingSimCommandQueue::PopAllCommandsForFrame(std::int64_t simFrame)
{
    const auto playerOf = [](const QvSim::SimCommand& command) { return QvSim::BaseOf(command).PlayerNumber; };
    _commandsOfFrame.clear();
    std::erase_if(_commandBacklog, [&](PendingCommand& pending) {
        if (pending.ScheduledFrame != simFrame)
            return false;
        // The upper bound lies behind the commands of the same player, which keeps his in the
        // order they came. With players 1 and 2 in the batch, another command of 1 goes between
        // them.
        const auto place = std::ranges::upper_bound(_commandsOfFrame, playerOf(pending.Command), {}, playerOf);
        _commandsOfFrame.insert(place, std::move(pending.Command));
        return true;
    });
    return _commandsOfFrame;
}

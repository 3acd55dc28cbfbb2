#pragma once
#include "sim/commands/SimCommands.h"

#include <cstdint>
#include <span>
#include <vector>

// Orders that wait for their frame.
class PendingSimCommandQueue
{
public:
    void AddPendingCommand(QvSim::SimCommand command, std::int64_t executeAtFrame, std::int64_t localCurrentFrame);

    // Those of exactly this frame, by player number, each player's as they came. Valid until the next call.
    std::span<const QvSim::SimCommand> PopAllCommandsForFrame(std::int64_t simFrame);

private:
    struct PendingCommand {
        std::int64_t ScheduledFrame;
        QvSim::SimCommand Command;
    };
    std::vector<PendingCommand> _commandBacklog; // as they came
    std::vector<QvSim::SimCommand> _commandsOfFrame;
};

#pragma once
#include "sim/commands/SimCommands.h"

// An order that has its frame, for whoever wants to show what is to come.
struct ScheduledCommand {
    int PlayerNumber = 0;
    QvSim::SimCommand CommandObject;
    std::int64_t ScheduledTick = 0;
};

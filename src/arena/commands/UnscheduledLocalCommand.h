#pragma once
#include "sim/commands/SimCommands.h"

namespace QvSim
{
class SimPlayer;
}

// An order given here, before anybody knows its frame.
struct UnscheduledLocalCommand {
    QvSim::SimPlayer* Player = nullptr;
    QvSim::SimCommand Command;
};

#pragma once
#include "sim/commands/SimCommands.h"

namespace QvSim
{
class SimPlayer;
}

// An order from this device that has no frame yet.
struct UnscheduledLocalCommand {
    QvSim::SimPlayer* Player = nullptr;
    QvSim::SimCommand Command;
};

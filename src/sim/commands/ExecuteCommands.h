#pragma once
#include "sim/commands/SimCommands.h"

#include <span>

namespace QvSim
{

class SimWorld;

// Carries out the orders of a frame, one after the other, so that each sees what the one before has done. An order
// that names no player, or that fails, is logged and dropped: the battle goes on the same on every device.
void ExecuteCommands(std::span<const SimCommand> commands, SimWorld& world);

} // namespace QvSim

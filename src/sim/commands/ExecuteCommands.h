#pragma once
#include "sim/commands/SimCommands.h"

#include <span>

namespace QvSim
{

class SimWorld;

// Whether the order would be carried out if it acted now. Buttons and menus ask this; the battle asks again when the
// order acts.
bool MayExecute(const SimCommand& command, SimWorld& world);

// Carries the order out, or refuses it. One that names no player, or that fails, is logged and refused: the battle goes
// on the same on every device.
bool ExecuteCommand(const SimCommand& command, SimWorld& world);

// One after the other, so that each sees what the one before has done.
void ExecuteCommands(std::span<const SimCommand> commands, SimWorld& world);

} // namespace QvSim

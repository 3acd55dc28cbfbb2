#pragma once
#include "base/Result.h"
#include "sim/commands/SimCommands.h"

#include <string_view>

// Orders as devices and battle files write them: the name of the kind, and its fields in JSON.
namespace QvSim
{

std::string_view CommandName(const SimCommand& command); // "SimCommand_BuildWorker"
std::string WriteCommand(const SimCommand& command);
Result<SimCommand> ReadCommand(std::string_view name, std::string_view json);

} // namespace QvSim

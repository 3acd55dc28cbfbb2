#include "sim/commands/SimCommands.h"

namespace QvSim
{

SimCommand_Base& BaseOf(SimCommand& command)
{
    return std::visit([](auto& order) -> SimCommand_Base& { return order; }, command);
}

const SimCommand_Base& BaseOf(const SimCommand& command)
{
    return std::visit([](const auto& order) -> const SimCommand_Base& { return order; }, command);
}

} // namespace QvSim

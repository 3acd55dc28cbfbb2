#pragma once
#include "sim/commands/SimCommands.h"

#include <utility>
#include <vector>

namespace QvSim
{

// Orders that wait for the host, which gives each the frame in which it takes effect.
class LocalSimCommandQueue
{
public:
    void PushCommand(SimCommand command) { _pending.push_back(std::move(command)); }
    void ClearPendingCommands() { _pending.clear(); }
    const std::vector<SimCommand>& PendingCommands() const { return _pending; }

private:
    std::vector<SimCommand> _pending;
};

} // namespace QvSim

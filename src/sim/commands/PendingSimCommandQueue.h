#pragma once
#include "sim/commands/SimCommands.h"

#include <cstdint>
#include <span>
#include <vector>

namespace QvSim
{

// An order with the frame in which it acts.
struct ScheduledOrder {
    std::int64_t Frame = 0;
    SimCommand Command;
    bool IsFromOpponent = false; // a computer opponent of this very battle thought of it
    bool WasRefused = false;     // once its frame was played
};

// Orders that wait for their frame, and those that have had it.
class PendingSimCommandQueue
{
public:
    PendingSimCommandQueue();
    void AddPendingCommand(ScheduledOrder order) { _backlog.push_back(std::move(order)); }

    // Those of exactly this frame, by player number, each player's as they came. Somebody who has just come back may
    // have some beside those of the computer that played for him: his are first, whenever they came. Valid until the
    // next call.
    std::span<ScheduledOrder> PopAllCommandsForFrame(std::int64_t frame);
    const std::vector<ScheduledOrder>& History() const { return _history; } // all that were popped

private:
    std::vector<ScheduledOrder> _backlog; // as they came
    std::vector<ScheduledOrder> _history;
};

} // namespace QvSim

/*
 * Moves the orders of one frame from the backlog to the end of the history, sorted, and returns
 * that end as a span. Orders for other frames stay in the backlog.
 */
#include "sim/commands/PendingSimCommandQueue.h"

#include <algorithm>

namespace QvSim
{

PendingSimCommandQueue::PendingSimCommandQueue()
{
    // Room for a usual battle, so that frames make no memory.
    _backlog.reserve(64);
    _history.reserve(2048);
}

std::span<ScheduledOrder> PendingSimCommandQueue::PopAllCommandsForFrame(std::int64_t frame)
{
    const auto turnOf = [](const ScheduledOrder& order) {
        return std::pair(BaseOf(order.Command).PlayerNumber, order.IsFromOpponent);
    };
    // A position rather than an iterator, since an insertion may move the history's memory.
    const auto played = static_cast<std::ptrdiff_t>(_history.size());
    std::erase_if(_backlog, [&](ScheduledOrder& order) {
        if (order.Frame != frame)
            return false;
        // Inserts behind equals, so orders of the same turn keep their sequence: players 2, 1, 2
        // become 1, 2, 2 with the earlier 2 first. False sorts before true, which puts a human's
        // orders ahead of the computer's.
        const auto place =
            std::ranges::upper_bound(_history.begin() + played, _history.end(), turnOf(order), {}, turnOf);
        _history.insert(place, std::move(order));
        return true;
    });
    return std::span(_history).subspan(static_cast<std::size_t>(played));
}

} // namespace QvSim

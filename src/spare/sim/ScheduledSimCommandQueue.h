#pragma once
#include "sim/commands/SimCommands.h"

#include <cstdint>
#include <deque>
#include <vector>

namespace QvSim
{

// A command tick of a lock-step battle: it may run once every player has sent orders for it, or word that there are
// none.
class CommandTick
{
public:
    struct ScheduledSimCommand {
        SimCommand CommandData;
        std::int64_t ReceivedTick = 0;
        std::int64_t ScheduledTick = 0;
    };

    CommandTick(std::int64_t tick, int maxPlayerNumber);

    std::int64_t Tick;
    const std::vector<ScheduledSimCommand>& PlayerCommands(int playerNumber) const;
    void AddCommands(int playerNumber, const std::vector<SimCommand>& commands, std::int64_t receivedTick);
    void SetNoOp(int playerNumber);
    bool IsTickReadyToExecute() const;

private:
    struct Player {
        std::vector<ScheduledSimCommand> Commands;
        bool IsHeard = false;
    };
    std::vector<Player> _players; // player 1 first; a number that no player has throws std::out_of_range
};

// Keeps orders that come from several devices until everybody has been heard, for a host that plays in lock-step: it
// advances the tick once a frame, and on each command tick waits until that is ready.
class ScheduledSimCommandQueue
{
public:
    static constexpr std::int64_t NumCommandTickDelay = 2;
    static constexpr int WindowSize = 32; // command ticks

    ScheduledSimCommandQueue(int commandTickPeriod, int maxPlayerNumber);

    std::int64_t CurrentTick = 0;
    const std::int64_t CommandTickPeriod;
    std::int64_t NextSchedulableTick() const { return CurrentTick + CommandTickPeriod * NumCommandTickDelay; }
    bool IsCommandTick() const { return CurrentTick % CommandTickPeriod == 0; }
    bool IsCommandTickReadyToExecute(); // throws std::logic_error when the current one is no command tick

    // None when it is no command tick. The window follows the latest tick asked for; one that it has left behind, or
    // that lies further ahead than it is wide, throws std::out_of_range.
    CommandTick* TryGetCommandTick(std::int64_t tick);
    // An empty list is word that there are none.
    void AddScheduledCommands(int playerNumber, const std::vector<SimCommand>& commands, std::int64_t scheduledTick);

private:
    CommandTick& Get(std::int64_t tick);

    const int _maxPlayerNumber;
    std::deque<CommandTick> _window;
};

} // namespace QvSim

#include "spare/sim/ScheduledSimCommandQueue.h"

#include "base/Text.h"

#include <algorithm>
#include <stdexcept>

namespace QvSim
{

CommandTick::CommandTick(std::int64_t tick, int maxPlayerNumber) : Tick(tick), _players(maxPlayerNumber) {}

const std::vector<CommandTick::ScheduledSimCommand>& CommandTick::PlayerCommands(int playerNumber) const
{
    return _players.at(playerNumber - 1).Commands;
}

void CommandTick::AddCommands(int playerNumber, const std::vector<SimCommand>& commands, std::int64_t receivedTick)
{
    Player& player = _players.at(playerNumber - 1);
    for (const SimCommand& command : commands)
        player.Commands.push_back({command, receivedTick, Tick});
    player.IsHeard = player.IsHeard || !commands.empty();
}

void CommandTick::SetNoOp(int playerNumber)
{
    _players.at(playerNumber - 1).IsHeard = true;
}

bool CommandTick::IsTickReadyToExecute() const
{
    return std::ranges::all_of(_players, &Player::IsHeard);
}

ScheduledSimCommandQueue::ScheduledSimCommandQueue(int commandTickPeriod, int maxPlayerNumber)
    : CommandTickPeriod(commandTickPeriod), _maxPlayerNumber(maxPlayerNumber)
{
    for (int i = 0; i < WindowSize; ++i)
        _window.emplace_back(i * CommandTickPeriod, maxPlayerNumber);
}

bool ScheduledSimCommandQueue::IsCommandTickReadyToExecute()
{
    if (!IsCommandTick())
        throw std::logic_error("Tick is not a command tick!");
    const bool isTooEarlyToHearAnybody = CurrentTick <= CommandTickPeriod * (NumCommandTickDelay + 1);
    return isTooEarlyToHearAnybody || Get(CurrentTick).IsTickReadyToExecute();
}

CommandTick* ScheduledSimCommandQueue::TryGetCommandTick(std::int64_t tick)
{
    return tick % CommandTickPeriod == 0 ? &Get(tick) : nullptr;
}

void ScheduledSimCommandQueue::AddScheduledCommands(int playerNumber, const std::vector<SimCommand>& commands,
                                                    std::int64_t scheduledTick)
{
    if (commands.empty())
        Get(scheduledTick).SetNoOp(playerNumber);
    else
        Get(scheduledTick).AddCommands(playerNumber, commands, CurrentTick);
}

CommandTick& ScheduledSimCommandQueue::Get(std::int64_t tick)
{
    const std::int64_t commandTick = tick / CommandTickPeriod * CommandTickPeriod;
    if (commandTick < _window.front().Tick)
        throw std::out_of_range(Format("Requested Tick {0} which is too far in the past.", tick));
    if (commandTick > _window.back().Tick + WindowSize * CommandTickPeriod)
        throw std::out_of_range(Format("Requested Tick {0} which is too far in the future.", tick));
    while (_window.back().Tick < commandTick) {
        _window.emplace_back(_window.back().Tick + CommandTickPeriod, _maxPlayerNumber);
        _window.pop_front();
    }
    return _window[(commandTick - _window.front().Tick) / CommandTickPeriod];
}

} // namespace QvSim

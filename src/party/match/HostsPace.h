#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

// How far a client had better play of what the host has told. Who always goes to the end stands still whenever the
// host's word comes late, and who stays far behind waits longer for his own orders. Best is the frame that he would
// have reached by now without standing still once, had the network always been as in the last two minutes.
class HostsPace final
{
public:
    // Once a tick, with the last frame that may be played now. Gives the best one, which is no later.
    std::int64_t Tick(std::int64_t lastFrame)
    {
        ++_ticks;
        if (lastFrame != _lastFrame)
            HearHost(lastFrame);
        if (_ticks % (TicksRemembered / 2) == 0)
            _leadBefore = std::exchange(_lead, Any);
        const std::int64_t lead = std::min(_lead, _leadBefore);
        return lead == Any ? lastFrame : std::clamp(_ticks + lead, lastFrame - MostLeft, lastFrame);
    }

private:
    static constexpr std::int64_t Any = std::numeric_limits<std::int64_t>::max();
    static constexpr std::int64_t MostLeft = 15; // also when this device is too slow to tick in time
    static constexpr std::int64_t TicksRemembered = 15 * 120;
    static constexpr std::int64_t LongestDelay = 30; // of frames: after more the connection was broken, or is new

    void HearHost(std::int64_t lastFrame)
    {
        if (lastFrame - _lastFrame > LongestDelay)
            _lead = _leadBefore = Any;
        else
            _lead = std::min(_lead, _lastFrame - (_ticks - 1));
        _lastFrame = lastFrame;
    }

    std::int64_t _ticks = 0;
    std::int64_t _lastFrame = -2 * LongestDelay;
    std::int64_t _lead = Any, _leadBefore = Any; // of the frames over the ticks, as it was always possible
};

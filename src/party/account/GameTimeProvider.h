#pragma once
#include "base/Clock.h"

#include <optional>

// The servers' time; until one has told it, that of this device.
class GameTimeProvider final
{
public:
    using Time = std::chrono::system_clock::time_point;

    explicit GameTimeProvider(const Clock& clock) : _clock(clock) {}

    std::optional<Time> CurrentServerTimeUTC() const { return _serverTimeUTC.value_or(_loginLocalTimeUTC) + Age(); }
    // What the servers' clock showed when this provider was set up.
    void UpdateNetworkTime(Time networkTime) { _serverTimeUTC = networkTime; }
    Time::duration Age() const { return _clock.UtcNow() - _loginLocalTimeUTC; } // since it was set up

private:
    const Clock& _clock;
    Time _loginLocalTimeUTC = _clock.UtcNow();
    std::optional<Time> _serverTimeUTC;
};

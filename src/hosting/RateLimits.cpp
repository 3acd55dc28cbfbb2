#include "hosting/RateLimits.h"

#include <algorithm>

double RateLimit::Level(const std::string& key) const
{
    const auto found = _left.find(key);
    if (found == _left.end())
        return _atOnce;
    return std::min(_atOnce, found->second.Count + (_clock.RealTime() - found->second.Since) * _perSecond);
}

bool RateLimit::Take(const std::string& key)
{
    if (!Allows(key))
        return false;
    Spend(key, 1);
    return true;
}

void RateLimit::Spend(const std::string& key, double count)
{
    ForgetTheIdle();
    _left[key] = {Level(key) - count, _clock.RealTime()};
}

void RateLimit::ForgetTheIdle()
{
    const double now = _clock.RealTime();
    if (now - _lastCleared < 60)
        return;
    _lastCleared = now;
    std::erase_if(_left, [&](const auto& entry) {
        return entry.second.Count + (now - entry.second.Since) * _perSecond >= _atOnce;
    });
}

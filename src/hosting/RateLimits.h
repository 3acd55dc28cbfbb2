#pragma once
#include "base/Clock.h"

#include <string>
#include <unordered_map>

// So many times a second for each key. Whoever was quiet may do more at once.
class RateLimit final
{
public:
    RateLimit(const Clock& clock, double perSecond, double atOnce)
        : _clock(clock), _perSecond(perSecond), _atOnce(atOnce)
    {
    }

    bool Allows(const std::string& key) { return Level(key) >= 1; }
    bool Take(const std::string& key); // false: too often
    void Spend(const std::string& key, double count);

private:
    struct Left {
        double Count;
        double Since;
    };
    double Level(const std::string& key) const;
    void ForgetTheIdle();

    const Clock& _clock;
    double _perSecond;
    double _atOnce;
    double _lastCleared = 0;
    std::unordered_map<std::string, Left> _left; // of who has taken some lately
};

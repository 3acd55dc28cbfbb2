#pragma once
#include "sim/battles/Battle.h"

#include <map>

// What a computer opponent does in its battles: whether it stands about, how many slugs go together, and which.
class Habits
{
public:
    void BeginBattle() { _lastDeed = 0; }
    void Watch(QvSim::Battle& battle, int player); // after each frame
    std::string Text() const;

private:
    std::int64_t _lastDeed = 0;
    std::int64_t _longestPause = 0;
    int _groups = 0;
    int _loners = 0; // groups of a single slug
    int _slugs = 0;
    std::map<std::string, int> _kinds;
};

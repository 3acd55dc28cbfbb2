#pragma once
#include "sim/battles/Battle.h"

#include <map>
#include <set>
#include <string>

// Whether slugs of both sides go where they are sent: armies that part on their way to a nexus, and slugs that one
// can't see, can't tell apart, or that stand about.
class Marches
{
public:
    void BeginBattle() { _slugs.clear(); }
    void Watch(QvSim::Battle& battle); // after each frame
    void EndBattle();
    std::string Text() const;

private:
    struct Place {
        FixedVector2 Position;
        std::int64_t Since = 0;
    };
    struct Seen {
        std::set<std::uint64_t> Armies, Parted;            // groups of three and more on their way to a nexus
        std::set<std::uint64_t> OffMap, OnOnePoint, Stuck; // slugs
    };
    void LookAtArmies(QvSim::SimWorld& world);
    void LookAtSlugs(QvSim::Battle& battle);

    Seen _now;
    std::map<std::uint64_t, Place> _slugs;
    std::size_t _armies = 0, _parted = 0, _offMap = 0, _onOnePoint = 0, _stuck = 0;
};

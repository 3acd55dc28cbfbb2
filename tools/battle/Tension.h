#pragma once
#include "sim/battles/Battle.h"

#include <string>
#include <vector>

// How much is at stake for the first player: what was lost, when the lead changed, and whether energy was worth having.
class Tension
{
public:
    void BeginBattle() { _now = {}; }
    void Watch(QvSim::Battle& battle); // after each frame
    void EndBattle(const QvSim::Battle& battle);
    std::string Text() const;

private:
    struct Course {
        int Leader = 0;
        int LeadChanges = 0;
        std::int64_t LastChange = 0;
        int TowersLost = 0;
        double LeastHealth = 1; // of the nexus, as a share
        std::vector<double> Energy;
        int TimesWithAChoice = 0; // of two things or more to buy
    };
    void CompareSides(QvSim::Battle& battle);
    void LookAtPurse(QvSim::Battle& battle);

    Course _now;
    int _battles = 0;
    int _battlesThatHurt = 0;
    std::vector<double> _energy, _leadChanges, _lastChange, _leastHealth, _towersLost, _choice;
};

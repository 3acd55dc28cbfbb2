#pragma once
#include "sim/players/TeamNumber.h"
#include "sim/state/State.h"

#include <vector>

namespace QvSim
{

class Nexus;
class SimPlayer;

class SimTeam
{
public:
    SimTeam(QvSim::TeamNumber number, int index) : TeamNumber(number), Index(index) {}

    const QvSim::TeamNumber TeamNumber;
    const int Index;                        // in the order in which the battle's teams were made
    Nexus* AssignedNexus = nullptr;         // made when the team's first player comes in
    std::vector<SimPlayer*> CurrentPlayers; // in the order in which they joined

    int TryGetPlayerNumberInTeam(const SimPlayer& player) const; // from 1; 0 for players of other teams

    using State = StateOf<&SimTeam::TeamNumber, &SimTeam::AssignedNexus, &SimTeam::CurrentPlayers>;
};

} // namespace QvSim

#pragma once
#include "sim/players/EncounterSetup.h"

#include <map>

namespace QvSim
{

class SimPlayer;
class SimWorld;

// The humans who come into a running battle by network, leave it and return. Devices number them apart from the
// battle's players; here both numbers meet. Only their orders change the battle, so that it is the same everywhere.
class NetworkPlayers
{
public:
    NetworkPlayers(SimWorld& world, const EncounterSetup& request) : _world(world), _request(request) {}

    // The number in the battle; none for somebody who has not come in yet. A human who was there from the start has the
    // same in both.
    PlayerNumber NumberInBattle(int networkPlayerNumber) const;

    // --- What the orders do. They are refused for somebody who is not there, or brings nothing.
    bool MayComeIn(int networkPlayerNumber) const;
    void ComeIn(int networkPlayerNumber); // or back, to the player that he had
    void Forget(int networkPlayerNumber); // his player stays
    bool MayChangeHands(int networkPlayerNumber, int aiStrategyIndex = 0) const;
    void GiveToComputer(int networkPlayerNumber, int aiStrategyIndex); // the place of a recipe among the game's
    void GiveToHuman(int networkPlayerNumber);

    // What the map keeps for battles of several humans, and what computer opponents earn then. Once.
    void OpenMapForSeveral();

private:
    SimPlayer* TryGetPlayer(int networkPlayerNumber) const;

    SimWorld& _world;
    const EncounterSetup& _request;       // to which those are added who may come in
    std::map<int, PlayerNumber> _numbers; // of those who came in during the battle
};

} // namespace QvSim

#pragma once
#include "data/QvDataLibrary.h"
#include "sim/battles/BattleFile.h"
#include "sim/battles/LoadoutFromRecords.h"
#include "sim/commands/PendingSimCommandQueue.h"
#include "sim/players/EncounterSetup.h"
#include "sim/world/Simulation.h"

#include <functional>
#include <limits>
#include <memory>

namespace Data
{
class ContentFolder;
}

namespace QvSim
{

// The host of a battle, with or without a picture: sets it up as requested, gives orders their frame, collects those of
// computer opponents, and steps the simulation.
//
//     Battle battle(request, library);
//     battle.Order(order);      // a player's: it acts OrderDelay frames later
//     battle.PlayFrame();       // then read the events, if you like; the next frame clears them if you don't
class Battle
{
public:
    // The library has to outlive the battle. Throws with the reason when the request does not fit together.
    Battle(EncounterSetup request, const Data::QvDataLibrary& library);

    // From a file, with its orders. Throws with the reason when it names what does not exist or does not fit.
    using LoadoutSource = std::function<SimPlayerLoadout(const BattlePlayer&, const Data::QvDataLibrary&)>;
    Battle(const BattleFile& file, const Data::ContentFolder& content, Data::QvDataLibrary library,
           const LoadoutSource& makeLoadout = LoadoutFromRecords);
    ~Battle();

    std::int64_t Frame = 0; // the last that was played
    // In a match other devices may still send orders for later frames: they have to wait.
    std::int64_t LastKnownFrame = std::numeric_limits<std::int64_t>::max();
    bool PlayFrame(); // false, and nothing happens, when the next frame has to wait
    Fixed FrameSeconds() const { return _frameSeconds; }

    void Order(SimCommand order);
    // An order that has its frame already: from a battle file, or from the host of a match. When that frame is over it
    // is lost, with an error in the log and false for an answer: this device plays another battle than the others then.
    bool OrderAt(std::int64_t frame, SimCommand order);
    const std::vector<ScheduledOrder>& PlayedOrders() const { return _orders.History(); }

    // What a player brings who may come in by network: to be said on every device before the frame in which he does.
    // The first word counts for the whole battle, however he returns.
    void ExpectNetworkPlayer(int networkPlayerNumber, EncounterSetup::PlayerSetup setup);

    int Loser = 0; // the player whose nexus has fallen
    bool IsOver() const { return Loser != 0; }
    SimWorld& World() { return _simulation->World; }
    const EncounterSetup& Request() const { return _request; } // with every player's number

private:
    explicit Battle(struct OpenedBattleFile file);
    void BringInPlayers();
    void TakeOrdersOfOpponents();

    std::shared_ptr<const Data::QvDataLibrary> _libraryOfFile;
    EncounterSetup _request;
    std::unique_ptr<Simulation> _simulation;
    Fixed _frameSeconds;
    PendingSimCommandQueue _orders;
    int _timesCleared = 0; // the events, until the end of the last frame
};

} // namespace QvSim

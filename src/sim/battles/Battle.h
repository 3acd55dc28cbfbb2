#pragma once
#include "data/QvDataLibrary.h"
#include "data/maps/SerializedMapData.h"
#include "sim/battles/LoadoutFromRecords.h"
#include "sim/maps/MapData.h"
#include "sim/world/Simulation.h"

#include <functional>
#include <memory>
#include <vector>

namespace Data
{
class ContentFolder;
}

namespace QvSim
{

// Plays a battle file without a picture, as a host with a screen would: orders come in their frames, and what computer
// opponents order takes effect in the frame after.
class Battle
{
public:
    using LoadoutSource = std::function<SimPlayerLoadout(const BattlePlayer&, const Data::QvDataLibrary&)>;

    // Throws with the reason when the file names what does not exist or does not fit.
    Battle(const BattleFile& file, const Data::ContentFolder& content, Data::QvDataLibrary library,
           const LoadoutSource& makeLoadout = LoadoutFromRecords);

    std::int64_t Frame = 0;
    void PlayFrame(); // then read the events, if you like; the next frame clears them

    int Loser = 0; // the player whose nexus has fallen
    bool IsOver() const { return Loser != 0; }
    SimWorld& World() { return _simulation->World; }

private:
    struct PlannedOrder {
        std::int64_t Frame = 0;
        SimCommand Order;
    };

    void ReadMap(const std::string& json, const Data::ContentFolder& content);
    void ReadOrders(const std::vector<JsonText>& orders);
    void BringInTeams(const BattleFile& file);
    void TakeOrdersOfFrame();
    void TakeOrdersOfOpponents();

    Data::QvDataLibrary _library;
    QvEd::SerializedMapData _mapDocument;
    std::unique_ptr<MapData> _map;
    std::unique_ptr<Simulation> _simulation;
    Fixed _frameSeconds;
    std::vector<PlannedOrder> _orders; // still to come
    std::vector<SimCommand> _ordersOfFrame;
};

} // namespace QvSim

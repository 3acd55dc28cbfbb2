#pragma once
#include "sim/entities/EntityTypeRegistry.h"
#include "sim/events/SimEventLog.h"
#include "sim/managers/GameManagers.h"

#include <memory>

namespace Data
{
struct QvDataLibrary;
}

namespace QvSim
{

class AbilityActionExecutor;
class GameQuerier;
class MapData;
class NetworkPlayers;
class PlayerList;

// The battle as its parts see it: every entity, manager, system and command reaches the others through here.
class SimWorld
{
public:
    SimWorld(const Data::QvDataLibrary& data, const MapData& map);
    ~SimWorld();

    const MapData& Map; // both outlive the battle
    const Data::QvDataLibrary& Data;

    EntityTypeRegistry EntityTables;
    SimEventLog Events;
    std::unique_ptr<PlayerList> Players;
    GameManagers Managers;
    std::unique_ptr<GameQuerier> Querier;
    std::unique_ptr<AbilityActionExecutor> ActionExecutor;
    std::unique_ptr<QvSim::NetworkPlayers> NetworkPlayers; // only in a battle that humans may join and leave

    template <class T>
    T* Get(EntityRef ref)
    {
        return EntityTables.Get<T>(ref);
    }
};

} // namespace QvSim

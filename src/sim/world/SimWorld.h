#pragma once
#include "sim/entities/EntityTypeRegistry.h"
#include "sim/events/SimEventLog.h"
#include "sim/managers/GameManagers.h"

#include <functional>
#include <memory>
#include <optional>

namespace Data
{
struct QvDataLibrary;
}

namespace QvSim
{

class AbilityActionExecutor;
class GameQuerier;
class MapData;
class PlayerList;

// What a host does when players come and go during a network battle.
struct NetworkPlayerCallbacks {
    std::function<void(int networkPlayerNumber)> IntroducePlayer;
    std::function<void(int networkPlayerNumber)> RemovePlayer;
    std::function<void(int networkPlayerNumber, int aiStrategyIndex)> TurnPlayerIntoAI;
    std::function<void(int networkPlayerNumber)> TurnAIIntoPlayer;
};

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
    std::optional<NetworkPlayerCallbacks> NetworkPlayers; // set by the host of a network battle

    template <class T>
    T* Get(EntityRef ref)
    {
        return EntityTables.Get<T>(ref);
    }
};

} // namespace QvSim

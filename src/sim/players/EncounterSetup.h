#pragma once
#include "base/Fixed.h"
#include "data/Record.h"
#include "sim/players/AllianceMapper.h"
#include "sim/players/PlayerNumber.h"
#include "sim/players/SimPlayerLoadout.h"
#include "sim/players/TeamNumber.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Data
{
struct AIScriptableTask;
struct AIStrategyData;
struct AiRecipeData;
} // namespace Data

namespace QvSim
{

class MapData;

enum class PlayerType { HumanPlayer, AI };

struct StartingPlayerConditions {
    int StartingEnergy = 0;
    int StartingWorkers = 0; // no rule asks for it: no battle begins with workers
    int StartingDefenseTowers = 0;
    int StartingSlugTowers = 0;
    Fixed MultiplayerEnergyMultiplier = 1;
};

// The request for a battle: who fights whom, on which map, with what. Game, tools, tests and online matches fill one
// and give it to the host (battles/Battle.h). The same request and the same orders give the same battle everywhere; the
// order of teams and players is part of it.
struct EncounterSetup {
    // How a computer opponent thinks.
    struct AISetup {
        AISetup() = default;
        explicit AISetup(const Data::Record<Data::AiRecipeData>& recipe, std::string recipeId = {});

        std::vector<Data::Record<Data::AIStrategyData>> Strategies;
        std::vector<Data::Record<Data::AIScriptableTask>> ScriptableTasks;
        std::string RecipeId; // by which a battle file names it; empty for one that was made for this battle
    };

    struct PlayerSetup {
        QvSim::PlayerNumber PlayerNumber; // none: the first that is free
        QvSim::TeamNumber TeamNumber;
        PlayerType Type = PlayerType::HumanPlayer;
        int PlayerLevel = 1;
        std::optional<EncounterSetup::AISetup> AISetup; // none: starts under human control
        SimPlayerLoadout Loadout;
        QvSim::StartingPlayerConditions StartingPlayerConditions;
        bool IsLocal = false; // played on this device: the one thing here that differs between devices
    };

    std::shared_ptr<const QvSim::MapData> MapData;
    std::string MapId; // by which a battle file names the map; empty: the file holds the map itself

    std::vector<QvSim::TeamNumber> Teams;
    AllianceMapper Alliances;
    std::vector<PlayerSetup> Players; // the first of a team brings its nexus

    int FramesPerSecond = 10;
    int OrderDelay = 1; // after how many frames an order acts: online as many as it may be under way
    bool AdmitsNetworkPlayers = false;
    std::map<int, PlayerSetup> NetworkPlayers; // what each brings who may come in, by his number in the network
};

} // namespace QvSim

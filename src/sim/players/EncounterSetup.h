#pragma once
#include "base/Fixed.h"
#include "data/Record.h"
#include "sim/players/PlayerNumber.h"
#include "sim/players/SimPlayerLoadout.h"
#include "sim/players/TeamNumber.h"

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
    int StartingWorkers = 0;
    int StartingDefenseTowers = 0;
    int StartingSlugTowers = 0;
    Fixed MultiplayerEnergyMultiplier = 1;
};

// The setting of a battle, and how each player comes into it.
struct EncounterSetup {
    // How a computer opponent thinks.
    struct AISetup {
        AISetup() = default;
        explicit AISetup(const Data::Record<Data::AiRecipeData>& recipe);

        std::vector<Data::Record<Data::AIStrategyData>> Strategies;
        std::vector<Data::Record<Data::AIScriptableTask>> ScriptableTasks;
    };

    struct PlayerSetup {
        QvSim::PlayerNumber PlayerNumber;
        QvSim::TeamNumber TeamNumber;
        PlayerType Type = PlayerType::HumanPlayer;
        int PlayerLevel = 1;
        std::optional<EncounterSetup::AISetup> AISetup; // none: starts under human control
        SimPlayerLoadout Loadout;
        QvSim::StartingPlayerConditions StartingPlayerConditions;
        bool IsLocal = false; // played on this device
    };

    const QvSim::MapData* MapData = nullptr;
    std::string MapId;
    int EncounterLevel = 1;
    std::string BackgroundAudioId;
    std::vector<std::string> PossibleTooltipIds;
};

} // namespace QvSim

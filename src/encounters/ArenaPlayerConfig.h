#pragma once
#include "items/loadouts/PlayerItemLoadout.h"
#include "sim/players/EncounterSetup.h"

#include <optional>

struct TeamColor;

// What the battle has to know of a player.
struct ArenaPlayerBehaviourConfig {
    std::optional<QvSim::PlayerNumber> ExplicitPlayerNumber;
    int PlayerLevel = 1;
    QvSim::TeamNumber TeamNumber;
    ::PlayerItemLoadout PlayerItemLoadout;
    std::optional<QvSim::EncounterSetup::AISetup> AISetup; // none for humans
    QvSim::StartingPlayerConditions StartingPlayerConditions{.StartingEnergy = 40, .StartingWorkers = 4};
};

// A player of the battle as this device sees it.
struct ArenaPlayerConfig {
    ArenaPlayerConfig(QvSim::PlayerType type, ArenaPlayerBehaviourConfig behaviour, const TeamColor* colors,
                      bool isLocalHumanPlayer, std::optional<QvSim::PlayerNumber> explicitPlayerNumber = {})
        : IsLocalHumanPlayer(isLocalHumanPlayer && type != QvSim::PlayerType::AI),
          Colors(colors),
          ArenaPlayerBehaviourConfig(std::move(behaviour)),
          PlayerType(type),
          ExplicitPlayerNumber(explicitPlayerNumber)
    {
    }

    bool IsLocalHumanPlayer;
    const TeamColor* Colors; // of the game's assets; none where nobody looks on
    ::ArenaPlayerBehaviourConfig ArenaPlayerBehaviourConfig;
    QvSim::PlayerType PlayerType;
    std::optional<QvSim::PlayerNumber> ExplicitPlayerNumber;
    std::string Name; // of a human in a match; else empty
};

struct ArenaTeamConfig {
    QvSim::TeamNumber TeamNumber;
    const ::TeamColor* TeamColor;
};

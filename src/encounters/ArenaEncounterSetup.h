#pragma once
#include "encounters/ArenaPlayerConfig.h"
#include "sim/maps/MapData.h"

#include <memory>
#include <string>
#include <vector>

// What is fought: where, at which level, to which music, and against whom.
struct ArenaEncounterSetup {
    std::shared_ptr<const QvSim::MapData> MapData; // none: the scene is given the map named by the id
    std::string MapId;
    int EncounterLevel = 1;
    std::string BackgroundAudioID;               // none when empty
    std::vector<std::string> PossibleTooltipIds; // reminders that may come up
    std::vector<ArenaPlayerBehaviourConfig> EncounterAiPlayerBehaviourConfigs;
};

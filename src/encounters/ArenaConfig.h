#pragma once
#include "encounters/ArenaEncounterSetup.h"
#include "sim/players/AllianceMapper.h"

#include <functional>

class Container;
class SceneObject;

// The request for a battle: whoever starts one fills it, and the arena scene is built from it.
struct ArenaConfig {
    ArenaEncounterSetup Setup;
    std::string EnvId; // how the land looks
    QvSim::AllianceMapper InitialTeamAllianceMapper;
    std::vector<ArenaPlayerConfig> InitialPlayerConfigs;
    std::vector<ArenaTeamConfig> InitialTeamConfigs;

    bool IsNetworkBattle = false; // humans may come in by network
    int FramesPerSecond = 10;
    int OrderDelay = 1; // frames from an order to its effect: online as many as it may be under way

    // Adds an ArenaEncounterCompletionHandler; none: the scene has one of its own.
    std::function<void(SceneObject& handler)> CompletionHandlerTemplate;
    std::function<void(Container& arena)> ExtraBindings; // what the battle's screens need beyond this; may be empty
};

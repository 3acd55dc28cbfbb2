#pragma once
#include <string>

namespace QvSim
{

// A level as one could name it to a battle. The battle itself is asked for with an EncounterSetup.
struct LevelConfig {
    std::string LevelId;
    std::string MapId;
    std::string EnvironmentLocation; // of the assets that show the place
};

} // namespace QvSim

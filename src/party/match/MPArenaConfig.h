#pragma once
#include "encounters/ArenaConfig.h"

class Container;

// The battle that the host of the party has chosen: he and a computer opponent. None when the level is unknown.
std::optional<ArenaConfig> GenerateMPArenaConfig(Container& services);

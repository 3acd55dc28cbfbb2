#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "encounters/ArenaConfig.h"

// Lets a battle count for the player's progress: its records go with it, and its end writes them into the profile.
void CountFor(Data::Record<Data::LevelSetupData> level, Data::Record<Data::IslandData> island, ArenaConfig& battle);
void CountFor(Data::Record<Data::WorldZoneData> zone, ArenaConfig& battle);

#pragma once
#include "data/DesignRecords.h"
#include "sim/battles/BattleFile.h"
#include "sim/players/SimPlayerLoadout.h"

// A level of the campaign as a battle file, for tools and tests: player 1 comes with what the level's player brings.
QvSim::BattleFile LevelBattleFile(const Data::LevelSetupData& level, const Data::QvDataLibrary& library);

// Rolls what the player's loadout recipe describes; the same player always gets the same. Without a recipe it is the
// items that the file names. Throws for an unknown recipe.
QvSim::SimPlayerLoadout LoadoutOfBattlePlayer(const QvSim::BattlePlayer& player, const Data::QvDataLibrary& library);

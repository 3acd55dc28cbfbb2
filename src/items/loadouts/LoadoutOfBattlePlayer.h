#pragma once
#include "data/QvDataLibrary.h"
#include "sim/battles/BattleFile.h"
#include "sim/players/SimPlayerLoadout.h"

// Rolls what the player's loadout recipe describes; the same player always gets the same. Without a recipe it is the
// items that the file names. Throws for an unknown recipe.
QvSim::SimPlayerLoadout LoadoutOfBattlePlayer(const QvSim::BattlePlayer& player, const Data::QvDataLibrary& library);

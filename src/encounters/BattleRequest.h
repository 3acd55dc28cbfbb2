#pragma once
#include "encounters/ArenaConfig.h"

namespace Data
{
struct QvDataLibrary;
}

// What the battle itself has to know of all that a screen asks for. The map has to be there.
QvSim::EncounterSetup MakeBattleRequest(const ArenaConfig& config, const Data::QvDataLibrary& library);

// The same of one player, for those who come in later.
QvSim::EncounterSetup::PlayerSetup MakePlayerSetup(const ArenaPlayerConfig& config, const Data::QvDataLibrary& library);

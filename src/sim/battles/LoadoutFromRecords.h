#pragma once
#include "data/QvDataLibrary.h"
#include "sim/battles/BattleFile.h"
#include "sim/players/SimPlayerLoadout.h"

namespace QvSim
{

// What a player of a battle file brings in, straight from the records: no affixes, no upgrades from outside the battle.
// Throws std::runtime_error naming an id that has no record.
SimPlayerLoadout LoadoutFromRecords(const BattlePlayer& player, const Data::QvDataLibrary& library);

} // namespace QvSim

#pragma once
#include "sim/battles/Battle.h"

namespace QvSim
{

// What a battle file asks for.
struct OpenedBattleFile {
    std::shared_ptr<const Data::QvDataLibrary> Library; // with the records that only this battle has
    EncounterSetup Request;
    std::vector<ScheduledOrder> Orders;
};

// Throws with the reason when the file names what does not exist or does not fit.
OpenedBattleFile OpenBattleFile(const BattleFile& file, const Data::ContentFolder& content, Data::QvDataLibrary library,
                                const Battle::LoadoutSource& makeLoadout);

// The battle so far, to be played again: the same request, and the orders of all whom the file can't name a computer
// opponent for.
BattleFile ToBattleFile(const Battle& battle);

} // namespace QvSim

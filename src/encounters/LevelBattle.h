#pragma once
#include "encounters/ArenaConfig.h"

class Assets;
struct TeamColorScriptable;
namespace Data
{
struct LevelSetupData;
struct QvDataLibrary;
} // namespace Data

// The battle of a level, without its map. Until there is a profile, the player comes with the loadout recipe
// "player_" + level id. Throws when a loadout does not exist.
ArenaConfig MakeLevelBattle(const Data::LevelSetupData& level, const Data::QvDataLibrary& library,
                            const TeamColorScriptable& colors);

// One of the game's maps. Throws when it is not there or does not read.
std::shared_ptr<const QvSim::MapData> LoadBattleMap(Assets& assets, const std::string& mapId);

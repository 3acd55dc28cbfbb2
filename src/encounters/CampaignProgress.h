#pragma once
#include "data/QvDataLibrary.h"
#include "profile/LocalProfile.h"

enum class ProgressionState { Locked, Unlocked, Completed };

// All levels that lie on islands, in the order in which a player meets them.
std::vector<Data::Record<Data::LevelSetupData>> CampaignLevels(const Data::QvDataLibrary& library);
// The island that a level lies on, or none.
Data::Record<Data::IslandData> FindIsland(const std::string& levelId, const Data::QvDataLibrary& library);

// How far the player is on the islands of the campaign. Stages open one after another.
namespace CampaignProgress
{
std::vector<std::string> LevelsOf(const Data::IslandData& island);
// From 0; ids may differ in the case of their letters. None: the island has no such level.
std::optional<int> PlaceOf(std::string_view levelId, const Data::IslandData& island);
// "Lvl 1-2", or nothing for an island without a level that the game knows.
std::string DifficultyOf(const Data::IslandData& island, const Data::QvDataLibrary& library);

ProgressionState OfLevel(const std::string& levelId, const Data::IslandData& island, ILocalProfile& profile);
ProgressionState OfIsland(const Data::IslandData& island, ILocalProfile& profile);
// Whether a victory there opens the next stage: in a party one may be somewhere else.
bool IsNext(const std::string& levelId, const Data::IslandData& island, ILocalProfile& profile);

// "Complete The Interlands"
std::string WhatOpens(const Data::IslandData& island, const Data::QvDataLibrary& library);

// Whether a locked island opens now: all that it requires is done.
bool IsDue(const Data::IslandData& island, ILocalProfile& profile, const Data::QvDataLibrary& library);

// Where there is something to win: the first island that is open, or due. None: all is won.
Data::Record<Data::IslandData> FindNextIsland(ILocalProfile& profile, const Data::QvDataLibrary& library);
} // namespace CampaignProgress

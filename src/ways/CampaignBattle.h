#pragma once
#include "encounters/ArenaConfig.h"
#include "reactive/Task.h"

// The battle of a level of the campaign, which counts for the player's progress. Throws when there is no such level.
ArenaConfig MakeCampaignBattle(const std::string& levelId, Container& services);

// Goes there, and reports it.
Task<> PlayCampaignLevel(std::string levelId, Container& services);
Task<> EnterCampaignBattle(ArenaConfig battle, const std::string& levelId, Container& services); // of that level

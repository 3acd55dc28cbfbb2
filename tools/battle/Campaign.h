#pragma once
#include <string>

// Lets a scripted player play every level of the campaign a hundred times, and prints how often it won. The styles
// stand in CasualPlayer.cpp.
void PlayCampaign(const std::string& style);

// Plays a level once and tells it like a story.
void TellLevel(const std::string& levelId, const std::string& style, unsigned round);

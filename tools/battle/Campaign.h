#pragma once
#include <string>

// Lets a hundred scripted players go through the campaign, each with what the levels before have given, and prints how
// often they win each level, or one of them. The styles stand in CasualPlayer.cpp. In a party each plays beside a
// friend of the same style.
void PlayCampaign(const std::string& style, const std::string& onlyLevelId, bool isParty);

// The same for the zones of the hub, each as soon as the player has its lowest level.
void PlayZones(const std::string& style);

// Plays a level or a zone once and tells it like a story.
void TellBattle(const std::string& id, const std::string& style, int round);

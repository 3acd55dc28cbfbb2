#pragma once
#include "sim/battles/Battle.h"

// Lets a casual player play every level of the campaign twenty times, with the items that a player has by then, and
// prints how often that wins and how long it takes.
void PlayCampaign(const QvSim::Battle::LoadoutSource& makeLoadout);

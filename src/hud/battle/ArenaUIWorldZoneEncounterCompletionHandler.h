#pragma once
#include "engine/container/Template.h"

// After a battle of the campaign: writes it into the profile (see IEncounterProfile), then opens the game-over window
// with what the player received. The window comes in any case.
Template ArenaWorldZoneCompletionHandlerTemplate();

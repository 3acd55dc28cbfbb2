#pragma once
#include "engine/container/Template.h"

// After a battle of the campaign: writes the level into the profile, with its rewards.
Template ArenaWorldZoneCompletionHandlerTemplate();

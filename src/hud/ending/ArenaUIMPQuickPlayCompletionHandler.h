#pragma once
#include "engine/container/Template.h"

// After a battle of a party. Who has won his next stage of the campaign has won it as if he were alone; for anybody
// else it was a quick match, whose rewards depend on the best of the other team.
Template ArenaMPQuickPlayCompletionHandlerTemplate();

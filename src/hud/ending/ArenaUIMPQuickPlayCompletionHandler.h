#pragma once
#include "engine/container/Template.h"

// After a quick match against whoever was there: the rewards depend on the best of the other team.
Template ArenaMPQuickPlayCompletionHandlerTemplate();

#pragma once
#include "engine/container/Template.h"

// After battles that no profile knows: the game-over window alone.
Template ArenaDebugCompletionHandlerTemplate();

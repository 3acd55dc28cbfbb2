#pragma once
#include "engine/scene/Component.h"
#include "items/rewards/GameSummary.h"
#include "reactive/Event.h"

// How the screen that asked for a battle learns how it ended. The scene makes one when the game-over window is due.
class ArenaEncounterCompletionHandler final : public Component
{
public:
    Event<const GameSummary&> OnEncounterCompletion;
    void HandleEncounterCompletion(const GameSummary& summary) { OnEncounterCompletion.Publish(summary); }
};

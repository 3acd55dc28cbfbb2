#pragma once
#include "engine/scene/Component.h"
#include "items/rewards/GameSummary.h"
#include "reactive/Event.h"
#include "reactive/Task.h"

// How the screen that asked for a battle learns how it ended. It is told as soon as it has; a window waits until the
// ending was seen.
class ArenaEncounterCompletionHandler final : public Component
{
public:
    Event<const GameSummary&, const Task<>&> OnEncounterCompletion;
    void HandleEncounterCompletion(const GameSummary& summary, const Task<>& ending = {})
    {
        OnEncounterCompletion.Publish(summary, ending);
    }
};

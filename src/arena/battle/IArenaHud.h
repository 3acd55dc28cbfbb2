#pragma once
#include "reactive/Task.h"

#include <string>

enum class ArenaCompletionResult { Normal };

// The battle's interface over the picture, as far as the battle itself speaks to it.
class IArenaHud
{
public:
    virtual ~IArenaHud() = default;
    virtual void BeginBattle(Task<ArenaCompletionResult> completion) = 0; // which ends when the player leaves
    virtual void PlayDialogue(const std::string& storyScript) = 0;        // over the battle, which goes on
};

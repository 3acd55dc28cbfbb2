#pragma once
#include "reactive/Task.h"

#include <string>

// Plays short scenes of the story over a battle.
class IStoryScriptService
{
public:
    virtual ~IStoryScriptService() = default;
    virtual Task<> PlayCombatScript(std::string script, CancelToken token = {}) = 0;
    virtual std::string WordsOf(const std::string& script) const = 0; // all that is said, in one line
};

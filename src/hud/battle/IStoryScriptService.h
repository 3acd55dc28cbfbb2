#pragma once
#include "reactive/Task.h"

#include <string>

class UIRect;

// Plays short scenes of the story over a battle.
class IStoryScriptService
{
public:
    virtual ~IStoryScriptService() = default;
    virtual Task<> PlayCombatScript(std::string script, CancelToken token = {}) = 0;
    virtual const UIRect& CombatPlate() const = 0; // on which their words stand; active while somebody speaks
    virtual std::string WordsOf(const std::string& script) = 0; // all that is said, in one line
};

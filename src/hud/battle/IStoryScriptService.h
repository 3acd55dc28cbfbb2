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
    virtual UIRect& CombatPlate() = 0; // on which their words stand; active while somebody speaks
};

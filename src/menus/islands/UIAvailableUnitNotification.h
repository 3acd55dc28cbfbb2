#pragma once
#include "reactive/Task.h"

class SceneObject;

enum class AvailableUnitChoice { None, Loadout, Continue };

// Tells that a slug of the player's could still join the team, and lets the player choose: the loadout first, or on
// into the battle. Whoever closes it wants neither.
Task<AvailableUnitChoice> AskAboutAvailableUnit(const SceneObject& near);

#pragma once
#include <functional>

class SceneObject;

// Tells that a slug of the player's could still join the team, and lets the player choose: the loadout first, or on
// into the battle. Whoever closes it does neither.
void AskAboutAvailableUnit(const SceneObject& near, std::function<void()> openLoadout, std::function<void()> goOn);

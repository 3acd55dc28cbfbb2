#pragma once

class SceneObject;

// The player's coins and gems at the upper right, counting to what they are.
void AddCurrencies(SceneObject& screen, float fromTheRight = 0);
// The same above the darkened screen, where they stand on it: to compare them with a price.
void LightCurrencies(const SceneObject& window);

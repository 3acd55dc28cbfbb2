#pragma once
#include <string>

class SceneObject;

// The caverns of the world, side by side, with the doors of those that are open. Fills the place that it is given.
void AddWorldMap(SceneObject& place);

// Tells that a cavern is open now, with a way to the map.
void ShowCavernUnlocked(const SceneObject& near, const std::string& cavernId);

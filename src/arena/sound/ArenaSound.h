#pragma once

class SceneObject;

// Music and sounds of the battle.
void AddArenaSound(SceneObject& arena);

#pragma once

class Scene;

// Builds the scene of a battle. Whoever loads it binds the ArenaConfig, with its map in the set-up.
void BuildArenaScene(Scene& scene);

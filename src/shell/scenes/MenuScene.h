#pragma once

class Scene;

// What stands between two battles. Whoever loads it binds the MainMenuTab that is open at first, and the "IslandId" of
// an island whose screen is to be open, with the "WonLevelId" of the level that the player comes from.
void BuildMenuScene(Scene& scene);

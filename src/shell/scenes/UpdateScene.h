#pragma once

class Scene;

// Tells that this version of the game is too old.
void BuildUpdateScene(Scene& scene);

#pragma once

class Scene;

// The camera of a battle, with all that moves it.
void AddArenaCamera(Scene& scene);

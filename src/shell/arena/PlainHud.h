#pragma once

class Scene;

// Texts and buttons enough to play a battle, until the real interface is there.
void AddPlainHud(Scene& scene);

#pragma once

class Scene;

// For developers, before anything else is loaded: which online environment, which save, and the game or the slug
// viewer.
void BuildLaunchScene(Scene& scene);

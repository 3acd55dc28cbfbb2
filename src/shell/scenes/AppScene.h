#pragma once

class Scene;

// The lowest scene, which is there as long as the game runs: what loading and the change of scenes need.
void BuildAppScene(Scene& scene);

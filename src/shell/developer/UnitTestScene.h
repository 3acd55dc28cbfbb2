#pragma once

class Scene;

// For artists and developers: one slug at a time, from all sides, in any colours, with each of its animations.
void BuildUnitTestScene(Scene& scene);

#pragma once
#include <functional>

class SceneObject;

// What an island shows in the corner of its way on, once all islands are won: a word about that, and the way to what
// home has as the next step.
void AddEndOfIslands(SceneObject& corner, std::function<void()> goHome);

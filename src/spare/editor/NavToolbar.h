#pragma once
#include "reactive/ReactiveProperty.h"

class SceneObject;

namespace QvEd
{
enum class NavTool { Erase, Add, Connect };

// Chooses what a press on the map does to the points of its ways. Maps have none: slugs find their ways by themselves.
void AddNavToolbar(SceneObject& screen, const ReactiveProperty<NavTool>& activeTool);
} // namespace QvEd

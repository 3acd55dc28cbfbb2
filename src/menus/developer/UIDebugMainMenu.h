#pragma once

class SceneObject;

// The developers' room of the menu, in tabs: gives items and progress, starts battles on any map, and more.
void AddUIDebugMainMenu(SceneObject& room);

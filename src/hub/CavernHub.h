#pragma once

class Container;
class Scene;
class SceneObject;

// The world to come home to, behind the first room of the menu. Its places are drawn in content/records/Places; what
// can be done there is in the folders beside this file.

void BindCavernHub(Container& game);    // what the hub remembers through menus and battles
void AddCavernHub(Scene& menu);         // before the menu's canvas
void FillCavernRoom(SceneObject& room); // the names and buttons of what stands there

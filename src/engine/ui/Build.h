#pragma once
#include "engine/draw/Picture.h"
#include <functional>
#include <string>
#include <vector>

class Button;
class Component;
class Dropdown;
class Image;
class Plate;
class Scene;
class SceneObject;
class ScreenCanvas;
class ScrollArea;
class Slider;
class Text;
class TextField;
class Toggle;

// Adds the common widgets in the game's look. Each is a new child with a usual size, named after its text or as told:
//
//     SceneObject& row = AddRow(panel, "Orders");
//     AddButton(row, "Build", [this] { Build(); });
//     AddText(row, "Energy", "0");
//
// Where no layout arranges them, place them: AddButton(…).Rect().Place(Anchor::UpperRight, {-16, -16}, {160, 56}).
ScreenCanvas& AddScreenCanvas(Scene& scene, std::string name, int sortingOrder = 0);

Plate& AddPanel(SceneObject& parent, std::string name);
Image& AddImage(SceneObject& parent, std::string name, PicturePtr picture, Vector2 size = {64, 64});
Text& AddText(SceneObject& parent, std::string name, std::string text, float size = 24);

Button& AddButton(SceneObject& parent, std::string text, std::function<void()> onPress);
Button& AddButton(SceneObject& parent, std::string name, PicturePtr picture, std::string text,
                  std::function<void()> onPress); // either may be missing
Toggle& AddToggle(SceneObject& parent, std::string text, bool value, std::function<void(bool)> onChanged = {});
Slider& AddSlider(SceneObject& parent, std::string name, float value, std::function<void(float)> onChanged = {});
TextField& AddTextField(SceneObject& parent, std::string name, std::string placeholder);
Dropdown& AddDropdown(SceneObject& parent, std::string name, const std::vector<std::string>& labels,
                      std::function<void(int)> onChanged = {});
// The content is a column that grows with its children; sideways it is a row.
ScrollArea& AddScrollArea(SceneObject& parent, std::string name, bool sideways = false);

// In a layout, texts are as large as their words and other widgets keep their size. This says otherwise; a negative
// height leaves it as it is.
void FixSize(Component& widget, float width, float height = -1);

// Objects that arrange their children.
SceneObject& AddRow(SceneObject& parent, std::string name, float spacing = 8);
SceneObject& AddColumn(SceneObject& parent, std::string name, float spacing = 8);
SceneObject& AddGrid(SceneObject& parent, std::string name, Vector2 cellSize, float spacing = 8);

#pragma once
#include "editor/tools/MapEditorTools.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "look/Build.h"

// The bars around the map, and what their buttons have in common.
namespace QvEd
{
enum class BarShape { Row, Column, TwoColumns };
SceneObject& AddBar(SceneObject& screen, std::string name, Vector2 corner, Vector2 position, BarShape shape);
// A picture above words; either may be missing.
Button& AddBarButton(SceneObject& bar, const std::string& words, PicturePtr picture, std::function<void()> onPress);
void ShowChosen(Button& button, bool isChosen); // in gold

// A button that stands for a value, and shows whether that is the present one.
template <class T>
Button& AddChoice(SceneObject& bar, const std::string& words, PicturePtr picture, const ReactiveProperty<T>& chosen,
                  T value)
{
    Button& button = AddBarButton(bar, words, std::move(picture), [&chosen, value] { chosen.Set(value); });
    chosen.Subscribe([&button, value](const T& now) { ShowChosen(button, now == value); }).AddTo(button);
    return button;
}

// Keeps the object there for as long as the rule holds.
void ShowWhile(SceneObject& object, const MapEditorTools& tools, std::function<bool()> rule);

void AddFileToolbar(SceneObject& screen);
void AddMapName(SceneObject& screen);
void AddToolToolbar(SceneObject& screen);
void AddTerrainToolbar(SceneObject& screen);
void AddEnvironmentToolbar(SceneObject& screen);
void AddHeightSliderToolbar(SceneObject& screen);
void AddObjectToolToolbar(SceneObject& screen);
void AddTeamToolbar(SceneObject& screen);
void AddObjectPickerToolbar(SceneObject& screen);
void AddResourcePatchToolbar(SceneObject& screen);
void AddObjectPropToolbar(SceneObject& screen);
} // namespace QvEd

#pragma once
#include <string>

class SceneObject;
class Text;
class UIWindow;

namespace QvEd
{
class MapEditorSession;

// What the windows have in common that put another map on the screen: nothing else can be done while one is open, and
// it says what is wrong, or what would be lost.
UIWindow& AddFileWindow(SceneObject& screen, std::string name, std::string title, float height);
Text& AddFileMessage(SceneObject& window);
void WarnOfUnsavedChanges(Text& message, const MapEditorSession& session);
void TellRefusal(Text& message, const std::string& why);
void OpenFileWindow(SceneObject& window);
} // namespace QvEd

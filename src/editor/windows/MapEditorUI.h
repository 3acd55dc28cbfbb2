#pragma once
#include "data/maps/MapObject.h"
#include "engine/scene/Component.h"

class Clock;
class Keyboard;
namespace Data
{
struct QvDataLibrary;
}

namespace QvEd
{
class MapEditorInputHandler;
class MapEditorNotice;
class MapEditorSession;
class MapEditorUndoManager;
class MapProblemMarks;
class NewMapWindow;
class OpenMapWindow;
class UIMapObjectDataEditor;

// The windows of the editor, and what it has to say.
class MapEditorUI final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void ShowNewMapWindow();
    void ShowOpenMapWindow();
    void ShowObjectDataEditorWindow(MapObjectBase& object);
    bool IsEditingObject() const;
    void Save();                         // and tells how it went
    void Tell(const std::string& words); // for a moment

    void Inject(Container& services) override;
    void Start() override;
    void Update() override; // Z takes a step back; what is not saved is kept every few seconds

private:
    void TellProblems(const std::string& before);

    MapEditorSession* _session = nullptr;
    MapEditorUndoManager* _undoManager = nullptr;
    MapEditorInputHandler* _view = nullptr;
    const Keyboard* _keyboard = nullptr;
    const Clock* _clock = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    double _lastKept = 0; // real time
    bool _canKeep = true;
    MapProblemMarks* _problems = nullptr;
    NewMapWindow* _newMapWindow = nullptr;
    OpenMapWindow* _openMapWindow = nullptr;
    UIMapObjectDataEditor* _objectEditorWindow = nullptr;
    MapEditorNotice* _notice = nullptr;
};
} // namespace QvEd

#pragma once
#include "editor/map/MapEditorUndoManager.h"
#include "engine/scene/Component.h"

#include <functional>

class UIWindow;

namespace QvEd
{
// Shows the record of one object, a field a row, and changes it at once. One undo takes a whole visit back.
class UIMapObjectDataEditor final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    static UIMapObjectDataEditor& AddTo(SceneObject& screen);

    void Populate(MapObjectBase& object); // and opens
    void Close();

    void Inject(Container& services) override;

private:
    template <class Record, class Shown = Record>
    void AddFields(Record& record);

    // A widget for a field of the record, or a line in the log where there is none for its type.
    void AddValue(std::string_view name, std::int32_t& value, const char* hint);
    void AddValue(std::string_view name, std::string& value, const char* hint);
    void AddValue(std::string_view name, bool& value, const char* hint);
    template <class Other>
    void AddValue(std::string_view name, Other& value, const char* hint);
    void AddChoice(std::string_view name, const std::vector<std::string>& labels, int chosen,
                   std::function<void(int)> onChosen);
    SceneObject& AddRow(std::string_view name);

    template <class T>
    void Write(std::string_view name, T& field, T value);

    MapEditorSession* _session = nullptr;
    MapEditorUndoManager* _undoManager = nullptr;
    UIWindow* _window = nullptr;
    SceneObject* _valueContainer = nullptr;
    MapObjectBase* _object = nullptr; // none while it is closed
    MapEditorUndoManager::Step _visit;
};
} // namespace QvEd

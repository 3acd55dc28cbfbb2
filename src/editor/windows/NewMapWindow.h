#pragma once
#include "engine/scene/Component.h"

class SceneObject;
class Text;
class TextField;

namespace QvEd
{
class MapEditorSession;
class MapEditorUI;

// Asks for the name and size of a new map, or for the name alone of one that was drawn without.
class NewMapWindow final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    static NewMapWindow& AddTo(SceneObject& screen);

    enum class For { NewMap, Saving };
    void Show(For what);

    void Inject(Container& services) override;

private:
    void PressedCreate();

    MapEditorSession* _session = nullptr;
    MapEditorUI* _ui = nullptr;
    For _for = For::NewMap;
    TextField* _inputFilename = nullptr;
    SceneObject* _size = nullptr;
    TextField* _inputWidth = nullptr;
    TextField* _inputDepth = nullptr;
    Text* _textCreate = nullptr;
    Text* _message = nullptr;
};
} // namespace QvEd

#pragma once
#include "engine/scene/Component.h"

class Text;
class TextField;

namespace QvEd
{
class MapEditorSession;

// Asks for the name and size of a new map.
class NewMapWindow final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    static NewMapWindow& AddTo(SceneObject& screen);

    void Show();

    void Inject(Container& services) override;

private:
    void PressedCreate();

    MapEditorSession* _session = nullptr;
    TextField* _inputFilename = nullptr;
    TextField* _inputWidth = nullptr;
    TextField* _inputDepth = nullptr;
    Text* _message = nullptr;
};
} // namespace QvEd

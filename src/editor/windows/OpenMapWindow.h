#pragma once
#include "engine/scene/Component.h"

class Button;
class Dropdown;
class Text;

namespace QvEd
{
class MapEditorSession;

// Offers the maps that were saved.
class OpenMapWindow final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    static OpenMapWindow& AddTo(SceneObject& screen);

    void Show();

    void Inject(Container& services) override;

private:
    void PressedOpen();

    MapEditorSession* _session = nullptr;
    std::vector<std::string> _paths; // in the order of the choices
    Dropdown* _dropdown = nullptr;
    Button* _buttonOpen = nullptr;
    Text* _message = nullptr;
};
} // namespace QvEd

#pragma once
#include "engine/scene/Component.h"

class Button;
class Text;

// Beside the button of a tab: shows whether the tab is the chosen one.
class TabFace final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Chosen = nullptr; // set by the template, like the next one: shown behind the chosen one
    Text* Words = nullptr;         // may be missing

    void Show(bool isChosen);
    static void Show(const Button* button, bool isChosen); // on the face of the button, if it has one
};

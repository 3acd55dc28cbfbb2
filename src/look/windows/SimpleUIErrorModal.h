#pragma once
#include "engine/scene/Component.h"

#include <string>

class Text;
class UIDismissableOverlayMarker;
class UIWindow;

// A message in a window above everything else. It comes unasked, so a tap beside it doesn't close it, nor one that was
// meant for what lay there.
class SimpleUIErrorModal final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    UIWindow* Window = nullptr; // set by the template, like what follows
    Text* Message = nullptr;
    UIDismissableOverlayMarker* Overlay = nullptr;

    void Show(const std::string& message); // below the title that it has
    void Show(const std::string& title, const std::string& message);
    void Hide();
};

SimpleUIErrorModal& AddSimpleUIErrorModal(SceneObject& canvas); // closed; it can be shown again and again

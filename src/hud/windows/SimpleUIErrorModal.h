#pragma once
#include "engine/scene/Component.h"

#include <string>

class Button;
class Text;
class UIDismissableOverlayMarker;
class UIWindow;

// A message in a window above everything else. It may lead out of the game, to a page that its button opens.
class SimpleUIErrorModal final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    UIWindow* Window = nullptr; // set by the template, like what follows
    Text* Message = nullptr;
    UIDismissableOverlayMarker* Overlay = nullptr;
    Button* OpenButton = nullptr;

    void Show(const std::string& title, const std::string& message, std::string url = {});
    void Hide();

    void Inject(Container& services) override;

private:
    std::string _url;
};

SimpleUIErrorModal& AddSimpleUIErrorModal(SceneObject& canvas); // closed; it can be shown again and again

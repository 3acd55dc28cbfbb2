#pragma once
#include "engine/scene/Component.h"

#include <string>

class Button;
class SimpleUIErrorModal;

// A message with a button that leads out of the game, to a page in the browser.
class UISimpleURLWindow final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SimpleUIErrorModal* Message = nullptr; // set by the template, like the next one
    Button* OpenButton = nullptr;

    void Show(const std::string& title, const std::string& message, std::string url);
    void OpenUrl(); // and closes
    void Hide();

    void Inject(Container& services) override;

private:
    std::string _url;
};

UISimpleURLWindow& AddUISimpleURLWindow(SceneObject& canvas); // closed

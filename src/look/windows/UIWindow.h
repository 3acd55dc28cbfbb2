#pragma once
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "look/windows/IDismissableUIElement.h"
#include "look/windows/ModalUI.h"

#include <string>

class Button;
class Text;

// The game's window: a title, a button that closes it, and a place among what Escape closes while it is shown.
class UIWindow final : public Component, public IDismissableUIElement, public IModalUI
{
public:
    static constexpr bool NeedsRect = true;

    Text* TextTitle = nullptr;     // set by the template
    Button* ButtonClose = nullptr; // may be missing
    bool MayClose = true;          // not while something runs that it has to see to its end
    Event<> OnKept;                // somebody wanted to close it meanwhile

    void Show();
    void Dismiss() override;
    void DismissModal() override; // by the player, who has to have seen it
    bool MayDismissModal() const override;
    void SetTitle(const std::string& title);

    void Inject(Container& services) override;
    void OnEnable() override { FitRibbon(); }
    void OnDestroy() override;

private:
    void FitRibbon(); // to its words

    ModalUI* _modalUI = nullptr;
};

// A sheet of paper below a ribbon with the title, in the middle of its parent. Put what it shows into its object.
UIWindow& AddUIWindow(SceneObject& parent, std::string name, std::string title, Vector2 size, bool canClose = true);

// Opens one above everything in the scene of `near`. Escape, a tap beside it and its own button close it, and then it
// is gone. Its object may be filled afterwards.
UIWindow& OpenWindow(const SceneObject& near, std::string name, std::string title, Vector2 size, bool canClose = true);

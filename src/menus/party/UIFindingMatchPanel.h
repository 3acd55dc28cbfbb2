#pragma once
#include "engine/scene/Component.h"
#include "look/windows/ModalUI.h"
#include "reactive/Event.h"

#include <string>

class Button;
class Text;
class UIDismissableOverlayMarker;

// Covers the screen while others are looked for, and says how far that is. The only thing to press is the way out.
class UIFindingMatchPanel final : public Component, public IModalUI
{
public:
    static constexpr bool NeedsRect = true;

    Button* CancelButton = nullptr; // set by the template, like what follows
    Text* TitleText = nullptr;
    UIDismissableOverlayMarker* Overlay = nullptr;

    Event<> OnPressedCancel; // when it has closed

    void Show(bool isCancellable = true);
    void SetTitle(const std::string& title);
    void Hide();
    void DismissModal() override; // as the player does by the button
    bool MayDismissModal() const override;

    void Inject(Container& services) override;
    void OnDestroy() override { _modals->RemoveFromModalList(*this); }

private:
    ModalUI* _modals = nullptr;
};

UIFindingMatchPanel& AddFindingMatchPanel(SceneObject& canvas); // closed

#pragma once
#include "engine/scene/Component.h"
#include "look/windows/OpenList.h"

#include <functional>

class Keyboard;
class ModalUI;

// A panel that lies on others of its kind, above every scene. When Escape is let go, it hides the one on top, unless a
// window was opened over it.
class UIStackableModal : public Component, public IModalUI
{
public:
    static constexpr bool NeedsRect = true;

    std::function<void()> OnDismissCallback; // for derived ones to call

    virtual void Show(); // derived ones also show and hide their content
    virtual void Hide();
    virtual void DismissFromEscape(); // if it is on top
    void DismissModal() override { Hide(); }
    bool IsTopModal() const { return OpenList::Last(&Stack) == this; }
    static bool IsAnyOpen() { return OpenList::Last(&Stack); }
    static bool IsOpenAbove(const ModalUI& windows) { return OpenList::IsLater(&Stack, &windows); }

    void Inject(Container& services) override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    static constexpr char Stack = 0; // its address names them in the list

    Keyboard* _keyboard = nullptr;
    const ModalUI* _modalUI = nullptr; // of its scene, if there is one
    bool _isMeant = false;             // by the Escape of this frame
};

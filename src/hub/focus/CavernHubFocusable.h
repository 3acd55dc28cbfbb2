#pragma once
#include "engine/scene/Component.h"
#include "look/windows/ModalUI.h"
#include "menus/parts/IHubFocusable.h"
#include "reactive/Event.h"
#include "reactive/ReactiveProperty.h"

class CavernHubFocusManager;

// Lets its object have the player's attention: a tap gives it, or a screen that is about it. What stands beside this
// component answers: the camera comes closer, other things hide, a screen opens.
class CavernHubFocusable final : public Component, public IHubFocusable, public IModalUI
{
public:
    Event<CavernHubFocusable&> OnFocused;
    Event<CavernHubFocusable&> OffFocused;
    Event<CavernHubFocusable&, bool> OnFocusChanged; // after either of these
    bool LockFocusOnTap = false;                     // a second tap doesn't end it
    bool OpensNothing = false;                       // no screen that Escape would close: it ends the focus

    const ReadOnlyReactiveProperty<bool>& IsFocused() const { return _isFocused; }

    void Focus() override;
    void EndFocus() override;
    void DismissModal() override { EndFocus(); }

    void Inject(Container& services) override;
    void OnDestroy() override;

private:
    CavernHubFocusManager* _focusMgr = nullptr;
    ModalUI* _modals = nullptr;
    ReactiveProperty<bool> _isFocused{false};
};

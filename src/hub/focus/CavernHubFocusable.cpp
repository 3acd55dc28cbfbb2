#include "hub/focus/CavernHubFocusable.h"

#include "engine/container/Container.h"
#include "hub/focus/CavernHubFocusManager.h"

void CavernHubFocusable::Inject(Container& services)
{
    _focusMgr = &services.Get<CavernHubFocusManager>();
    _modals = &services.Get<ModalUI>();
}

void CavernHubFocusable::OnDestroy()
{
    _focusMgr->Forget(*this);
    _modals->RemoveFromModalList(*this);
}

void CavernHubFocusable::Focus()
{
    if (_isFocused.Value())
        return;
    _isFocused.Set(true);
    _focusMgr->Focus(*this);
    if (OpensNothing)
        _modals->AddToModalList(*this);
    OnFocused.Publish(*this);
    OnFocusChanged.Publish(*this, true);
}

void CavernHubFocusable::EndFocus()
{
    if (!_isFocused.Value())
        return;
    _isFocused.Set(false);
    if (_focusMgr->FocusedObject().Value() == this)
        _focusMgr->EndFocus();
    _modals->RemoveFromModalList(*this);
    OffFocused.Publish(*this);
    OnFocusChanged.Publish(*this, false);
}

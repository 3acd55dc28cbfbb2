#include "hub/focus/CavernHubFocusManager.h"

#include "hub/focus/CavernHubFocusable.h"

void CavernHubFocusManager::Focus(CavernHubFocusable& focusable)
{
    EndFocus();
    _focusedObj.Set(&focusable);
}

void CavernHubFocusManager::EndFocus()
{
    CavernHubFocusable* const before = _focusedObj.Value();
    if (!before)
        return;
    _focusedObj.Set(nullptr);
    before->EndFocus();
}

void CavernHubFocusManager::Forget(const CavernHubFocusable& gone)
{
    if (_focusedObj.Value() == &gone)
        _focusedObj.Set(nullptr);
}

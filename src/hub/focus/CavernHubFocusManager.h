#pragma once
#include "reactive/ReactiveProperty.h"

class CavernHubFocusable;

// At most one thing of the hub has the player's attention.
class CavernHubFocusManager final
{
public:
    const ReadOnlyReactiveProperty<CavernHubFocusable*>& FocusedObject() const { return _focusedObj; }

    void Focus(CavernHubFocusable& focusable); // whichever had it loses it first
    void EndFocus();
    void Forget(const CavernHubFocusable& gone);

private:
    ReactiveProperty<CavernHubFocusable*> _focusedObj{nullptr};
};

#pragma once
#include "reactive/Event.h"

// A time during which something has the player's attention.
class CavernHubFocusMoment
{
public:
    Event<bool> OnFocusChange;

    bool IsFocused() const { return _isFocused; }
    void StartFocus() { Set(true); }
    void EndFocus() { Set(false); }

private:
    void Set(bool isFocused)
    {
        if (std::exchange(_isFocused, isFocused) != isFocused)
            OnFocusChange.Publish(isFocused);
    }

    bool _isFocused = false;
};

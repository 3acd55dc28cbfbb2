#pragma once
#include "reactive/Event.h"

// Content of an overlay that knows how to close itself.
class IDismissableUIElement
{
public:
    virtual ~IDismissableUIElement() = default;
    virtual void Dismiss() = 0;

    Event<> OnDismissed; // when it has closed
};

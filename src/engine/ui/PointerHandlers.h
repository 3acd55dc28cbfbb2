#pragma once
#include "engine/ui/PointerEvent.h"

// What components handle pointers with. An event goes to the nearest object, from the hit one upwards, on which an
// active component has the interface.

class IPointerHandler
{
public:
    virtual ~IPointerHandler() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    virtual void OnPointerUp(const PointerEvent& /*event*/) {} // whoever took the down, wherever the pointer is now
};

// Pressed and released on it, or below it, without a drag.
class IPressHandler
{
public:
    virtual ~IPressHandler() = default;
    virtual void OnPointerPress(const PointerEvent& event) = 0;
    // Two quick presses at one place are a double tap: the second was never meant for what the first has just shown
    // there. So only those who say this get it.
    virtual bool TakesQuickPresses() const { return false; }
};

// The pointer went down on it and has moved away from there by more than the drag threshold.
class IDragHandler
{
public:
    virtual ~IDragHandler() = default;
    virtual void OnBeginDrag(const PointerEvent& /*event*/) {}
    virtual void OnDrag(const PointerEvent& event) = 0; // also for the movement that began it
    virtual void OnEndDrag(const PointerEvent& /*event*/) {}
};

// Every object that comes to lie under a pointer, or ceases to, not only the nearest.
class IHoverHandler
{
public:
    virtual ~IHoverHandler() = default;
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};

class IWheelHandler
{
public:
    virtual ~IWheelHandler() = default;
    virtual void OnWheel(const PointerEvent& event) = 0;
};

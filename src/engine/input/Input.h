#pragma once
#include "engine/input/DeviceEvent.h"

class Keyboard;
class Pointers;

// Mouse and fingers as they are in this frame. Takes what the devices tell and hands it on as pointer and key events.
class Input
{
public:
    Input(Keyboard& keyboard, Pointers& pointers) : _keyboard(keyboard), _pointers(pointers) {}

    const ::Mouse& Mouse() const { return _mouse; }
    const ::Touches& Touches() const { return _touches; }

    void Send(DeviceEvent event) { _events.push_back(std::move(event)); } // told in the next frame
    void Deliver();                                                       // for the loop

private:
    void Take(const DeviceEvents::MouseMoved& moved);
    void Take(const DeviceEvents::MouseButton& button);
    void Take(const DeviceEvents::Wheel& wheel);
    void Take(const DeviceEvents::Finger& finger);
    void Take(const DeviceEvents::KeyChanged& key);
    void Take(const DeviceEvents::Typed& typed);
    void Take(const DeviceEvents::Composed& composed);
    void Take(const DeviceEvents::FocusLost& lost);
    int NumberOf(long long finger); // the lowest free one for a new finger

    Keyboard& _keyboard;
    Pointers& _pointers;
    ::Mouse _mouse;
    ::Touches _touches;
    std::vector<std::pair<long long, int>> _fingers; // the device's name and the pointer's number
    std::vector<DeviceEvent> _events;
    std::vector<DeviceEvent> _delivered;
};
